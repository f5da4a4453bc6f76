// Marks one day of a series as stored or as deleted.
import { model } from '#platform/objectdb/model.ts';
import { date, indexed, link, objectId, opt, text } from '#platform/objectdb/schema.ts';
import { bookkeeping, looseStamps, owned } from './bookkeeping.ts';

export class RecurringTaskDateRecord extends model('RecurringTaskDateRecord', {
  _id: objectId,
  /** The master task of the rule. */
  task: link('TaskV1'),
  recurringTaskId: indexed(text),
  categoryId: opt(text),
  subCategoryId: opt(text),
  /** Local start of the occurrence's day. */
  date,
  dateOnly: indexed(opt(text)),
  derivedTime: indexed(opt(date)),
  generatedDateOnly: indexed(opt(text)),
  /** "derive" or "delete". */
  type: text,
  ...owned,
  ...looseStamps,
  ...bookkeeping,
}) {}

declare module '#platform/objectdb/schema.ts' {
  interface Classes {
    RecurringTaskDateRecord: RecurringTaskDateRecord;
  }
}
