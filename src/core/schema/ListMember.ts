// One user's membership of a shared list.
import { model } from '#platform/objectdb/model.ts';
import { date, int, objectId, opt, text } from '#platform/objectdb/schema.ts';
import { bookkeeping } from './bookkeeping.ts';

export class ListMember extends model('ListMember', {
  _id: objectId,
  userid: text,
  categoryId: text,
  /** 0 and 2 count as current members. */
  status: int,
  /** By it the server knows what it has said, should it ever have to learn it from a device. */
  seal: opt(text),
  createdAt: date,
  updatedAt: opt(date),
  ...bookkeeping,
}) {}

declare module '#platform/objectdb/schema.ts' {
  interface Classes {
    ListMember: ListMember;
  }
}
