// A date to count down to, solar or lunar.
import { model } from '#platform/objectdb/model.ts';
import { bool, date, dictionary, int, objectId, opt, text } from '#platform/objectdb/schema.ts';
import { bookkeeping, looseStamps, owned } from './bookkeeping.ts';
import type { ReminderConfig } from './Task.ts';

export class Anniversary extends model('Anniversary', {
  _id: objectId,
  title: text,
  date,
  isLunar: opt(bool),
  isRepeat: opt(bool),
  repeat: opt(int),
  /** The task that was made for it. */
  taskid: opt(text),
  reminderConfig: dictionary<ReminderConfig>(),
  ...owned,
  ...looseStamps,
  ...bookkeeping,
}) {}

declare module '#platform/objectdb/schema.ts' {
  interface Classes {
    Anniversary: Anniversary;
  }
}
