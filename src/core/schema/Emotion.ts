// A set of emotion pictures, delivered by the server.
import { model } from '#platform/objectdb/model.ts';
import { link, list, objectId, text } from '#platform/objectdb/schema.ts';
import { bookkeeping, owned, strictStamps } from './bookkeeping.ts';

export class Emotion extends model('Emotion', {
  _id: objectId,
  title: text,
  author: text,
  data: list(link('EmotionItem')),
  ...owned,
  ...strictStamps,
  ...bookkeeping,
}) {}

declare module '#platform/objectdb/schema.ts' {
  interface Classes {
    Emotion: Emotion;
  }
}
