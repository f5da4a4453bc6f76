// The signed-in account's own record: it must be in the database before the screens can show.
import { GUEST_REFUSED } from '#core/api/ApiResult.ts';
import { type Changes, queryModel, updateModel } from '#core/records/recordLayer.ts';
import { User } from '#core/schema/User.ts';
import type { Database } from '#platform/objectdb/Database.ts';
import { NetworkError } from '#sync/run/askServer.ts';
import { SyncManager } from '#sync/SyncManager.ts';
import { userStore } from './userStore.ts';

/**
 * False: it is not here yet, so try again. A visitor who loses the account loses everything, so the account goes only when the
 * server has no such record, or refuses the token.
 */
export async function fetchUserRecord(database: Database): Promise<boolean> {
  const { qbid } = userStore;
  const failure = await download();
  const isHere = () => queryModel(User, qbid, { realm: database }) !== null;
  if (userStore.qbid !== qbid || isHere()) return true;
  if (failure !== null && !isRefusal(failure)) return false;
  userStore.clearUser();
  return true;
}

async function download(): Promise<unknown> {
  try {
    await SyncManager.getInstance().syncInitData();
    return null;
  } catch (error) {
    return error;
  }
}

const isRefusal = (failure: unknown): boolean =>
  failure instanceof NetworkError && failure.errorCode === GUEST_REFUSED;

/** Inside the caller's write transaction. */
export function updateUserDoc(user: User, changes: Pick<Changes<User>, 'name' | 'profilePicUrl'>): void {
  updateModel(user, changes);
}
