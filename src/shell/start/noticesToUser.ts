// Tells the user when their data is in danger.
import { StorageUtil } from '#core/StorageUtil.ts';
import { showToastError, showToastInfo, showToastSuccess } from '#ui/overlays/showToast.ts';
import { databaseGate } from './databaseGate.ts';

const STORAGE_NOTICE = 'STORAGE_NOTICE_SHOWN';

export const noticesToUser = {
  saveFailed(error: unknown): void {
    console.error('The database could not be saved.', error);
    showToastError({
      text1: '数据暂时无法保存',
      text2: '存储空间可能不足，请勿关闭应用，恢复后会自动保存',
      visibilityTime: 0,
    });
  },

  saveRecovered: (): void => showToastSuccess({ text1: '数据已全部保存' }),

  storageMayBeCleared: (): void => void warnOnce(),

  takenOver: (path: string): void => databaseGate.onTakenOver(path),
};

/** Once on each device: nothing changes by repeating it. */
async function warnOnce(): Promise<void> {
  if (await StorageUtil.getBoolWithKey(STORAGE_NOTICE)) return;
  await StorageUtil.setBoolWithKey(STORAGE_NOTICE, true);
  showToastInfo({
    text1: '浏览器可能会清除本地数据',
    text2: '将Kestova安装到主屏幕，可以让数据更安全',
  });
}
