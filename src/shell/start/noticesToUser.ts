// Tells the user when their data is in danger.
import { StorageUtil } from '#core/StorageUtil.ts';
import { showToastError, showToastInfo, showToastSuccess } from '#ui/overlays/showToast.ts';
import { databaseGate } from './databaseGate.ts';

/** Counts the starts at which the browser gave no promise to keep the data. */
const UNSAFE_STARTS = 'UNSAFE_STORAGE_STARTS';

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

  storageMayBeCleared: (): void => void warnAtSecondStart(),

  takenOver: (path: string): void => databaseGate.onTakenOver(path),
};

/** At the first start there is nothing to lose, and later nothing changes by repeating it. */
async function warnAtSecondStart(): Promise<void> {
  const before = await StorageUtil.getIntWithKey(UNSAFE_STARTS);
  await StorageUtil.setIntWithKey(UNSAFE_STARTS, before + 1);
  if (before !== 1) return;
  showToastInfo({
    text1: '浏览器可能会清除本地数据',
    text2: '将Kestova安装到主屏幕，可以让数据更安全',
  });
}
