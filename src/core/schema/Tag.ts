// A coloured label of tasks.
import { model } from '#platform/objectdb/model.ts';
import { objectId, opt, text } from '#platform/objectdb/schema.ts';
import { bookkeeping, owned, strictStamps } from './bookkeeping.ts';

export class Tag extends model('Tag', {
  _id: objectId,
  title: text,
  color: text,
  titleColor: opt(text),
  ...owned,
  ...strictStamps,
  ...bookkeeping,
}) {}

declare module '#platform/objectdb/schema.ts' {
  interface Classes {
    Tag: Tag;
  }
}
