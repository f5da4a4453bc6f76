// Deletes the account on the server, and everything of it on this device.
import { AppLogger } from '#core/diagnostics/Logger.ts';
import { removeAccountEntries } from '#core/shared/StorageUtil.ts';
import { Api } from '#core/api/Api.ts';
import { API_PATHS } from '#core/api/apiPaths.ts';
import { TLCommonManager } from '#core/records/openRealm.ts';
import { toast } from '#core/ports.ts';
import { Shared } from '#core/shared/Shared.ts';
import { device } from '#platform/device/device.ts';
import { databaseOwner } from '#sync/run/databaseOwner.ts';
import { LogFolder } from '#sync/errorLog/LogFolder.ts';
import { keptPictures } from '#sync/storage/KeptPictures.ts';
import { PendingPictures } from '#sync/storage/PendingPictures.ts';
import { showUnlessRefused } from './accountCalls.ts';
import { leaveAccount } from './logoutUser.ts';
import { userStore } from './userStore.ts';

/** False when the server did not delete it; then nothing has changed, and the user knows. Never rejects. */
export async function deleteUser(userid: string): Promise<boolean> {
  const result = await new Api().post(API_PATHS.POST_AUTH_USER_DELETE_PHONE, { userid });
  if (!result.success) {
    showUnlessRefused(result);
    return false;
  }
  // Another account may have signed in meanwhile.
  if (userStore.qbid === userid) await leaveAccount();
  try {
    await removeFromDevice(userid);
  } catch (error) {
    AppLogger.error('已注销账号的部分数据未能删除', error);
    toast.error({ text1: '账号已注销，但此设备上的数据未能删除' });
  }
  return true;
}

async function removeFromDevice(userid: string): Promise<void> {
  const { realm } = Shared;
  if (realm && databaseOwner(realm) === userid) await realm.close();
  await Promise.all([
    device.files.remove(TLCommonManager.getRealmPath(userid)),
    new LogFolder(userid).remove(),
    new PendingPictures(userid).removeAll(),
    keptPictures.removeAll(),
    removeAccountEntries(userid),
  ]);
}
