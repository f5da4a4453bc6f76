// Puts this device back to an earlier state: without an account, without its settings, or without its data.
import { leaveAccount } from '#account/logoutUser.ts';
import { EVENT_REFRESH_APP } from '#core/constants.ts';
import { AppLogger } from '#core/diagnostics/Logger.ts';
import { TLCommonManager } from '#core/records/openRealm.ts';
import { appEvents } from '#core/shared/appEvents.ts';
import { Shared } from '#core/shared/Shared.ts';
import { device } from '#platform/device/device.ts';
import { syncHandler } from '#sync/syncHandler.ts';
import { showToastError, showToastSuccess } from '#ui/overlays/showToast.ts';

/** What the user is told of the device's small storage. */
export const KEY_VALUE_NAME = 'KeyValue';

/**
 * The account goes last, directly before the restart: a device without one gets a new visitor at once, whose token and database
 * must find everything cleared.
 */
export async function resetLocalAccount(): Promise<void> {
  const { lastQBid, realm } = Shared;
  try {
    await realm?.close();
    if (lastQBid) await device.files.remove(TLCommonManager.getRealmPath(lastQBid));
    await device.keyValue.clear();
    Shared.updateLastQbid('');
    await leaveAccount();
    showToastSuccess({ text1: '已重置本地账号' });
  } catch (error) {
    AppLogger.error('账号重置失败', error);
    showToastError({ text1: '重置失败，请查看日志' });
  } finally {
    // Also after a failure: the app has no open database any more.
    appEvents.emit(EVENT_REFRESH_APP);
  }
}

/** What is in memory stays until the next start. */
export async function clearKeyValue(): Promise<void> {
  try {
    await device.keyValue.clear();
    showToastSuccess({ text1: `已清空 ${KEY_VALUE_NAME}` });
  } catch (error) {
    AppLogger.error('键值存储清空失败', error);
    showToastError({ text1: '清空失败，请查看日志' });
  }
}

/** Sends first what the server doesn't have yet. */
export async function deleteLocalDatabase(): Promise<void> {
  const { success, message } = await syncHandler.resetAndSync({ forceSync: true });
  if (success) showToastSuccess({ text1: '已删除本地 Realm' });
  else showToastError({ text1: '删除失败，请查看日志', text2: message });
}
