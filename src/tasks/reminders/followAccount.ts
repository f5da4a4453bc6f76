// Ties a scan of the reminders to the account that it began for.
import { session } from '#core/ports.ts';
import { SharedCommon } from '#core/shared/SharedCommon.ts';
import type { Database } from '#platform/objectdb/Database.ts';
import { watchCancellation } from './taskNotifications.ts';

/**
 * Gives a function to ask after every wait. Once it answers no, the scan must end: it would bring back what a sign-out
 * has cancelled, or judge the tasks of one account by the database of another.
 */
export function followAccount(realm: Database, userId: string): () => boolean {
  const isKept = watchCancellation();
  return () => isKept() && SharedCommon.realm === realm && !realm.isClosed && session.getUid() === userId;
}
