// Deletes the account's data on this device. The restart that follows opens an empty database and downloads everything.
import { appEvents } from '#core/shared/appEvents.ts';
import { EVENT_REFRESH_APP } from '#core/constants.ts';
import { SyncLogger } from '#core/diagnostics/Logger.ts';
import { device } from '#platform/device/device.ts';
import { askServer, NetworkError } from './run/askServer.ts';
import { databaseFolder } from './run/databaseOwner.ts';
import { readModelPage } from './download/downloadReplies.ts';
import { type SyncRun, waitIn } from './run/SyncRun.ts';
import { syncSettingsStore } from './triggers/syncSettingsStore.ts';
import { holdsRefused } from './upload/refusedForGood.ts';
import { uploadIntegratedData } from './upload/uploadIntegratedData.ts';

export interface ResetOptions {
  /** However short ago the last reset was. */
  forceSync?: boolean;
  onCompleted?: () => void;
}

export interface ResetResult {
  success: boolean;
  message: string;
  /** Only when the last reset was too short ago. */
  remainingMinutes?: number;
}

const MINUTE = 60_000;
const SHORTEST_INTERVAL = 120 * MINUTE;

/** Never rejects. */
export async function resetLocalData(
  startRun: () => SyncRun,
  { forceSync, onCompleted }: ResetOptions,
): Promise<ResetResult> {
  try {
    const run = startRun();
    const { clock } = run;
    syncSettingsStore.follow(run.userId);
    const remainingMinutes = forceSync ? 0 : minutesToWait(syncSettingsStore.lastResetSyncTime, clock.now());
    if (remainingMinutes > 0) return refusal(remainingMinutes);

    await findOnServer(run);
    await uploadPending(run);
    if (holdsRefused(run.database)) {
      return { success: false, message: '有内容无法同步，重置会丢失它' };
    }
    if (!(await deleteDatabase(run))) return { success: false, message: '删除本地数据失败，请稍后重试' };
    syncSettingsStore.stamp(run.userId, { lastResetSyncTime: new Date(clock.now()) });
    onCompleted?.();
    return { success: true, message: '重置成功，应用正在重新初始化' };
  } catch (error) {
    SyncLogger.error('【SYNC】重置失败:', error);
    return { success: false, message: '重置失败，请稍后重试' };
  }
}

function minutesToWait(last: Date | null, now: number): number {
  const elapsed = last ? now - last.getTime() : SHORTEST_INTERVAL;
  // A time to come was noted before the clock was set back.
  return elapsed < 0 ? 0 : Math.ceil((SHORTEST_INTERVAL - elapsed) / MINUTE);
}

function refusal(remainingMinutes: number): ResetResult {
  const hours = Math.floor(remainingMinutes / 60);
  const wait = `${hours > 0 ? `${hours}小时` : ''}${remainingMinutes % 60}分钟`;
  const message = `为保护数据安全，两次重置同步需间隔2小时\n\n请等待${wait}后再试`;
  return { success: false, message, remainingMinutes };
}

/** The app signs an account out whose record does not arrive: nothing is deleted unless the server has it at hand. */
async function findOnServer(run: SyncRun): Promise<void> {
  const question = { modelName: 'User', lastSyncTime: null, lastId: null };
  const { changes } = readModelPage(await askServer(run, 'sync/download', question, '下载失败'));
  if (!changes.some(({ _id }) => _id === run.userId)) throw new Error('服务器没有返回用户信息');
}

/**
 * An upload of its own: one that already runs may have passed the latest changes. Without the network they can go up later, so
 * the reset waits too; data that can't be uploaded at all is what a reset puts right.
 */
async function uploadPending(run: SyncRun): Promise<void> {
  const [upload] = await waitIn(run, Promise.allSettled([uploadIntegratedData(run)]));
  if (upload.status === 'fulfilled') return;
  if (upload.reason instanceof NetworkError) throw upload.reason;
  SyncLogger.warn('【SYNC】重置前上传失败，未上传的更改将丢失');
}

async function deleteDatabase({ database }: SyncRun): Promise<boolean> {
  try {
    await database.close();
    await device.files.remove(databaseFolder(database));
    return true;
  } catch (error) {
    SyncLogger.error('【SYNC】删除本地数据失败:', error);
    return false;
  } finally {
    // Also after a failure: the app has no open database any more.
    appEvents.emit(EVENT_REFRESH_APP);
  }
}
