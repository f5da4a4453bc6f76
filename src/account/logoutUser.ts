// Leaves the account. Its database stays on the device and opens again when the same account signs in.
import { HomeDrawerType } from '#core/constants.ts';
import { AppLogger } from '#core/diagnostics/Logger.ts';
import { toast } from '#core/ports.ts';
import { UPLOAD_MODEL_LIST } from '#core/schema/schema.ts';
import { Shared } from '#core/shared/Shared.ts';
import { systemClock } from '#sync/run/Clock.ts';
import { PendingPictures } from '#sync/storage/PendingPictures.ts';
import { SyncManager } from '#sync/SyncManager.ts';
import { countAllUnsyncedData } from '#sync/upload/collectBatchUploadData.ts';
import { cleanTaskNotification } from '#tasks/reminders/taskNotifications.ts';
import { HttpUtils } from './accountCalls.ts';
import { noteEndedSession } from './endedSessions.ts';
import { impersonationStore } from './impersonationStore.ts';
import { userStore } from './userStore.ts';

/** Milliseconds that the user waits at most for the upload of what they have just written. */
const LONGEST_UPLOAD = 5000;

/** When the user wishes it: other devices get what was written here, which else would wait for the next sign-in. */
export async function logoutUser(): Promise<void> {
  const { qbid } = userStore;
  const { promise: isLate, resolve: goOn } = Promise.withResolvers<void>();
  const stopWaiting = systemClock.after(LONGEST_UPLOAD, goOn);
  // A failure is in the log, and the records stay on the device.
  const upload = SyncManager.getInstance().uploadEverything().catch(goOn);
  await Promise.race([upload, isLate]);
  stopWaiting();
  const isLeftHere = await holdsUnsent(qbid);
  if (userStore.qbid !== qbid) return;
  const { token } = userStore;
  await leaveAccount();
  if (isLeftHere) {
    toast.info({
      text1: '有内容尚未同步',
      text2: '仍保存在此设备上，再次登录该账号后会继续同步',
      visibilityTime: 0,
    });
  }
  // What is still on its way needs the token.
  void upload.then(() => HttpUtils.postSignOut(token)).then(noteEndedSession);
}

/** Whether this device alone has something of the account, be it that the server has refused it. */
async function holdsUnsent(userId: string): Promise<boolean> {
  const { realm } = Shared;
  if (realm && !realm.isClosed && countAllUnsyncedData(realm, UPLOAD_MODEL_LIST, Infinity) > 0) return true;
  const pictures = await new PendingPictures(userId).list().catch(() => []);
  return pictures.length > 0;
}

/** At once: for an account that the server refuses or has deleted. Nothing that fails on the way keeps the user signed in. */
export async function leaveAccount(): Promise<void> {
  const { qbid } = userStore;
  await impersonationStore.clearImpersonationSession();
  // Before the account goes: none of its reminders may come up under the next one.
  try {
    await cleanTaskNotification();
  } catch (error) {
    AppLogger.error('无法取消账号的提醒', error);
  }
  if (userStore.qbid !== qbid) return;
  userStore.clearUser();
  Shared.updateDrawerType({ type: HomeDrawerType.today });
}
