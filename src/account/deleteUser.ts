// Deletes the account on the server, and everything of it on this device.
import { Api } from '#core/api/Api.ts';
import { API_PATHS } from '#core/api/apiPaths.ts';
import { TLCommonManager } from '#core/database/TLCommonManager.ts';
import { toast } from '#core/ports/toast.ts';
import { Shared } from '#core/Shared.ts';
import { device } from '#platform/device/device.ts';
import { databaseOwner } from '#sync/databaseOwner.ts';
import { logoutUser } from './logoutUser.ts';

/** False when the server did not delete it; then nothing has changed. Never rejects. */
export async function deleteUser(userid: string): Promise<boolean> {
  const { success } = await new Api().post(API_PATHS.POST_AUTH_USER_DELETE_PHONE, { userid });
  if (!success) return false;
  const { realm } = Shared;
  await logoutUser();
  try {
    if (realm && databaseOwner(realm) === userid) await realm.close();
    await device.files.remove(TLCommonManager.getRealmPath(userid));
  } catch (error) {
    console.error('The database of the deleted account is still here.', error);
    toast.error({ text1: '账号已注销，但此设备上的数据未能删除' });
  }
  return true;
}
