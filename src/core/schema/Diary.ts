// One day's diary entry.
import { model } from '#platform/objectdb/model.ts';
import { date, dictionary, list, objectId, opt, text } from '#platform/objectdb/schema.ts';
import { bookkeeping, owned, strictStamps } from './bookkeeping.ts';

export class Diary extends model('Diary', {
  _id: objectId,
  content: text,
  date,
  dateString: text,
  title: opt(text),
  mood: opt(text),
  weather: dictionary(),
  location: dictionary(),
  images: list(text),
  ...owned,
  ...strictStamps,
  ...bookkeeping,
}) {}

declare module '#platform/objectdb/schema.ts' {
  interface Classes {
    Diary: Diary;
  }
}
