// Tells the user when their data is in danger.
import { isCurrentUserGuest } from '#account/checkSignIn.ts';
import { AppLogger } from '#core/diagnostics/Logger.ts';
import { StorageUtil } from '#core/shared/StorageUtil.ts';
import { isAppleMobile } from '#platform/device/browser/isAppleMobile.ts';
import type { Database } from '#platform/objectdb/Database.ts';
import { turnBack } from '#sync/download/syncStates.ts';
import { roomForTexts } from '#sync/storage/RoomForTexts.ts';
import { taskEvents } from '#tasks/taskEvents.ts';
import { showToastError, showToastInfo, showToastSuccess } from '#ui/overlays/showToast.ts';
import { databaseGate } from './databaseGate.ts';

const WARNING_STAGE = 'UNSAFE_STORAGE_STARTS';
/** Of the warning that the browser may clear the data. At the first start there is nothing to lose. */
const Stage = { firstStart: 0, due: 1, given: 2 } as const;

export const noticesToUser = {
  saveFailed(error: unknown): void {
    AppLogger.error('数据库保存失败', error);
    // Saving is tried again in a moment.
    roomForTexts.make().catch((reason: unknown) => AppLogger.warn('无法腾出空间', reason));
    showToastError({
      text1: '数据暂时无法保存',
      text2: '存储空间可能不足，请勿关闭应用，恢复后会自动保存',
      visibilityTime: 0,
    });
  },

  saveRecovered: (): void => showToastSuccess({ text1: '数据已全部保存' }),

  partlyLost(database: Database): void {
    database.write(() => turnBack(database));
    showToastInfo({
      text1: '此设备上的部分数据已损坏',
      text2: '正在从服务器重新下载，请保持网络连接',
      visibilityTime: 0,
    });
  },

  storageMayBeCleared: (): void => void warnOnce(),

  takenOver: (path: string): void => databaseGate.onTakenOver(path),
};

/** On Apple's phones, the installed app has a storage of its own: what a visitor wrote would stay behind. */
function wayToSafety(): string {
  if (!isAppleMobile()) return '将Kestova安装到主屏幕，可以让数据更安全';
  return `${isCurrentUserGuest() ? '请先登录，再' : '请'}将Kestova安装到主屏幕，并在其中登录同一账号`;
}

/** When the user has just written something: a start is no moment to cover the top of the page. */
async function warnOnce(): Promise<void> {
  const stage = await StorageUtil.getIntWithKey(WARNING_STAGE);
  if (stage === Stage.firstStart) await StorageUtil.setIntWithKey(WARNING_STAGE, Stage.due);
  if (stage !== Stage.due) return;
  const endListening = taskEvents.on(({ type }) => {
    if (type !== 'created') return;
    endListening();
    void StorageUtil.setIntWithKey(WARNING_STAGE, Stage.given);
    showToastInfo({
      text1: '浏览器可能会清除本地数据',
      text2: wayToSafety(),
    });
  });
}
