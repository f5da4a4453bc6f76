// A public holiday, or a working day moved onto a weekend.
import { model } from '#platform/objectdb/model.ts';
import { bool, date, int, objectId, opt, text } from '#platform/objectdb/schema.ts';
import { bookkeeping, strictStamps } from './bookkeeping.ts';

export class Holiday extends model('Holiday', {
  _id: objectId,
  name: text,
  date,
  dateStr: text,
  isOffDay: bool,
  year: int,
  month: int,
  day: int,
  source: opt(text),
  ...strictStamps,
  ...bookkeeping,
}) {}

declare module '#platform/objectdb/schema.ts' {
  interface Classes {
    Holiday: Holiday;
  }
}
