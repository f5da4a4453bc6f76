// What the server keeps for an account: the lists that the user belongs to.
import { model } from '#platform/objectdb/model.ts';
import { bool, date, int, list, objectId, opt, text } from '#platform/objectdb/schema.ts';
import { bookkeeping } from './bookkeeping.ts';

export class UserData extends model('userData', {
  _id: objectId,
  /** The account's user id. */
  qbid: opt(text),
  isvk: opt(bool),
  /** Own and joined lists. */
  openListIds: list(text),
  rid: opt(text),
  /** A number here, unlike everywhere else. */
  createdAt: opt(int),
  updatedAt: opt(date),
  ...bookkeeping,
}) {}

declare module '#platform/objectdb/schema.ts' {
  interface Classes {
    userData: UserData;
  }
}
