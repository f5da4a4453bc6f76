// How much of everything one user may have, and each user's uploads of the day on this device. The day is the UTC date.
import { SyncLogger } from '#core/diagnostics/Logger.ts';
import { accountKey } from '#core/shared/StorageUtil.ts';
import { device } from '#platform/device/device.ts';
import { takeTurns } from '#platform/takeTurns.ts';
import { roomForTexts } from './RoomForTexts.ts';

/** Pictures sent to the object storage on one day. */
const MAX_USES_PER_DAY = 299;
/** Pictures of one task or one journal entry. */
const MAX_SIGNLE_TASK_UPLOAD_CNT = 30;
/** Themes of the user's own. */
export const MAX_USES_THEME = 99;

export const getTaskUploadLimitCnt = (): number => MAX_SIGNLE_TASK_UPLOAD_CNT;

/** Whether a task or journal entry with so many pictures may take another. */
export const checkTaskUploadUsage = (count: number): boolean => count < MAX_SIGNLE_TASK_UPLOAD_CNT;

interface UploadUsage {
  /** Whether another upload is allowed now. */
  canUse: boolean;
  maxCnt: number;
  usesToday: number;
  /** The count can't be read: nothing is allowed. */
  isError: boolean;
}

const countKey = (userId: string) => accountKey('uploadCount', userId);
const dayKey = (userId: string) => accountKey('uploadDay', userId);

/** Several uploads end at once, and each must find the count that the one before it wrote. */
const inTurn = takeTurns();

/** Never rejects, as the one below. */
export const checkUploadUsage = (userId: string): Promise<UploadUsage> => inTurn(() => readUsage(userId));

/** Counts an upload that is done; false when it could not be counted. */
export const recordUploadUsage = (userId: string): Promise<boolean> =>
  inTurn(async () => {
    const { canUse, usesToday } = await readUsage(userId);
    if (!canUse) return false;
    try {
      await device.keyValue.set(countKey(userId), String(usesToday + 1));
      return true;
    } catch (error) {
      SyncLogger.warn('【OSS】上传次数保存失败:', error);
      return false;
    }
  });

async function readUsage(userId: string): Promise<UploadUsage> {
  const usage = { canUse: true, maxCnt: MAX_USES_PER_DAY, usesToday: 0, isError: false };
  const today = new Date().toISOString().slice(0, 10);
  try {
    const { keyValue } = device;
    if ((await keyValue.get(dayKey(userId))) === today) {
      const usesToday = Number.parseInt((await keyValue.get(countKey(userId))) ?? '', 10) || 0;
      return { ...usage, usesToday, canUse: usesToday < MAX_USES_PER_DAY };
    }
    // The day comes last: without it, the old count would still be the new day's.
    await roomForTexts.makeFor(() => keyValue.set(countKey(userId), '0'));
    await roomForTexts.makeFor(() => keyValue.set(dayKey(userId), today));
    return usage;
  } catch (error) {
    SyncLogger.warn('【OSS】上传次数读取失败:', error);
    return { ...usage, canUse: false, isError: true };
  }
}
