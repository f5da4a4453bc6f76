// One emotion of a set.
import { model } from '#platform/objectdb/model.ts';
import { objectId, opt, text } from '#platform/objectdb/schema.ts';
import { bookkeeping, looseStamps, owned } from './bookkeeping.ts';

export class EmotionItem extends model('EmotionItem', {
  _id: objectId,
  name: text,
  url: text,
  emotionId: opt(text),
  ...owned,
  ...looseStamps,
  ...bookkeeping,
}) {}

declare module '#platform/objectdb/schema.ts' {
  interface Classes {
    EmotionItem: EmotionItem;
  }
}
