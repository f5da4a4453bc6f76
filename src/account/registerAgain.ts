// A visitor whose token is of no use: the server has lost its data, the device comes from another one, or the phone has lost the
// token. The account goes on under its own id, and everything in it is sent anew.
import { activeObjects } from '#core/records/recordLayer.ts';
import type { RenewalResult } from '#core/ports.ts';
import { isDeleted, pendingSyncInfo } from '#core/schema/bookkeeping.ts';
import { ListMember } from '#core/schema/ListMember.ts';
import { Preference } from '#core/schema/Preference.ts';
import { UPLOAD_MODEL_LIST } from '#core/schema/schema.ts';
import { SyncState } from '#core/schema/SyncState.ts';
import { User } from '#core/schema/User.ts';
import { UserData } from '#core/schema/UserData.ts';
import { Shared } from '#core/shared/Shared.ts';
import type { Database } from '#platform/objectdb/Database.ts';
import { findModel, recordsOf } from '#sync/records/SyncedRecord.ts';
import { HttpUtils, isRefused } from './accountCalls.ts';
import type { StoredAccount } from './accountStorage.ts';
import { userStore } from './userStore.ts';

/** "renewed": the server takes the token now. Refused for a formal account, which must never become a visitor's. */
export async function registerAgain(
  realm: Database | null = Shared.realm,
  { qbid: userId, token }: StoredAccount = userStore,
): Promise<RenewalResult> {
  if (realm?.find(User, userId)?.isFormal !== false) return 'refused';

  // Before the call: its answer may get lost, and what counts as sent is never sent again.
  realm.write(() => forgetServer(realm, userId));
  const [userData] = realm.objects(UserData).items;
  const [preference] = activeObjects(realm, Preference).filtered('createdBy == $0', userId).items;
  const result = await HttpUtils.postRegisterVisitor({
    userId,
    token,
    preferenceId: preference?._id,
    userDataId: userData?._id,
    listIds: userData?.openListIds ?? [],
  });
  if (result.success) return 'renewed';
  return isRefused(result) ? 'refused' : 'unreachable';
}

/** Memberships are the server's to make. So are the positions, from which a download goes on. */
function forgetServer(realm: Database, userId: string): void {
  realm.delete(realm.objects(SyncState));
  realm.delete(realm.objects(ListMember));
  for (const modelName of UPLOAD_MODEL_LIST) {
    const isOwned = 'createdBy' in findModel(realm, modelName)!.props;
    for (const record of recordsOf(realm, modelName)) {
      const owner = isOwned ? realm.linkId(record, 'createdBy') : record._id;
      if (owner === userId && !isDeleted(record.docStatus)) record.syncInfo = pendingSyncInfo();
    }
  }
}
