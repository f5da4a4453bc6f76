// The rule of a recurring series.
import { model } from '#platform/objectdb/model.ts';
import { date, embedded, int, link, list, objectId, opt, text } from '#platform/objectdb/schema.ts';
import { bookkeeping, looseStamps, owned } from './bookkeeping.ts';

export class RecurringTask extends model('RecurringTaskV1', {
  _id: objectId,
  /** The task that the series was made from. */
  originalTaskId: opt(text),
  /** The master task, the template of every occurrence. */
  task: link('TaskV1'),
  categoryId: opt(text),
  subCategoryId: opt(text),
  repeat: int,
  repeatInfo: opt(embedded('CustomRepeatInfo')),
  /**
   * The weekday on which weeks begin for whoever chose the repeat: "every second week" must mean the same days to everybody in a shared
   * list. Missing in series of older versions, whose weeks begin on Monday.
   */
  weekStart: opt(int),
  /** Midnight of the day that the repeat counts from, on the device that chose it. The master lies on the same day. */
  startDate: date,
  /** No day lies before it: until then the series had others. Missing in series of older versions. */
  holdsFrom: opt(text),
  endDate: opt(date),
  endDateOnly: opt(text),
  /** Occurrences up to this day count as finished. */
  finishBeforeDate: opt(date),
  finishBeforeDateOnly: opt(text),
  /** The three lists are empty from version 2 on: its days are date records. */
  ignoreDate: list(date),
  deriveDate: list(date),
  deleteDate: list(date),
  version: opt(int),
  ...owned,
  ...looseStamps,
  ...bookkeeping,
}) {}

declare module '#platform/objectdb/schema.ts' {
  interface Classes {
    RecurringTaskV1: RecurringTask;
  }
}
