// A notice of a shared list, or an announcement, in the user's inbox.
import { model } from '#platform/objectdb/model.ts';
import { bool, date, dictionary, indexed, int, objectId, opt, text } from '#platform/objectdb/schema.ts';
import { bookkeeping, looseStamps, owned } from './bookkeeping.ts';

export class ListNotification extends model('ListNotification', {
  _id: objectId,
  /** The receiver. */
  userId: indexed(text),
  /** 0 asks to join, 1 joined, 2 refused, 3 list deleted, 4 removed, 1000 announcement, 1001 with a link. */
  type: int,
  hasRead: bool,
  category: dictionary<{ categoryId?: string; categoryName?: string }>(),
  createUser: dictionary<{ name?: string; avatar?: string }>(),
  isGlobalAnnouncement: opt(bool),
  announcementId: opt(text),
  title: opt(text),
  content: opt(text),
  actionUrl: opt(text),
  expiresAt: opt(date),
  ...owned,
  ...looseStamps,
  ...bookkeeping,
}) {}

declare module '#platform/objectdb/schema.ts' {
  interface Classes {
    ListNotification: ListNotification;
  }
}
