// One message between the user and the service.
import { model } from '#platform/objectdb/model.ts';
import { bool, date, list, objectId, opt, text } from '#platform/objectdb/schema.ts';
import { bookkeeping, owned } from './bookkeeping.ts';

export class Suggestion extends model('Suggestion', {
  _id: objectId,
  type: opt(text),
  content: text,
  toService: bool,
  toClient: bool,
  hasRead: opt(bool),
  attachment: list(text),
  ...owned,
  createdAt: date,
  updatedAt: opt(date),
  ...bookkeeping,
}) {}

declare module '#platform/objectdb/schema.ts' {
  interface Classes {
    Suggestion: Suggestion;
  }
}
