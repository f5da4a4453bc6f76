// When each page of the diary last came back as a memory. It is kept on this device, for each account by itself.
import { AppLogger } from '#core/diagnostics/Logger.ts';
import { accountKey } from '#core/shared/StorageUtil.ts';
import { device } from '#platform/device/device.ts';
import { takeTurns } from '#platform/takeTurns.ts';

/** Epoch milliseconds by the id of the page. */
export type ShownMap = Readonly<Record<string, number>>;

/** Empty when nothing can be read: then every page counts as new. */
export async function getLastShownMap(userId: string): Promise<ShownMap> {
  if (!userId) return {};
  try {
    return await read(userId);
  } catch (error) {
    reportUnread(error);
    return {};
  }
}

export async function markDiaryShown(userId: string, diaryId: string): Promise<void> {
  if (!userId || !diaryId) return;
  try {
    await change(userId, (shown) => ({ ...shown, [diaryId]: Date.now() }));
  } catch (error) {
    AppLogger.error('[日记回忆] 更新新鲜度记录失败:', error);
  }
}

export async function removeDiaryFromShownMap(userId: string, diaryId: string): Promise<void> {
  if (!userId || !diaryId) return;
  try {
    await change(userId, ({ [diaryId]: removed, ...others }) => (removed === undefined ? null : others));
  } catch (error) {
    AppLogger.error('[日记回忆] 清理新鲜度记录失败:', error);
  }
}

/** A page was deleted. */
export const cleanupDeletedDiaryMemoryState = removeDiaryFromShownMap;

const inTurn = takeTurns();

/** One change after the other: each writes the whole map. null leaves it as it is. */
const change = (userId: string, edit: (shown: ShownMap) => ShownMap | null): Promise<void> =>
  inTurn(async () => {
    const changed = edit(await read(userId));
    if (changed) await device.keyValue.set(accountKey('shownMemories', userId), JSON.stringify(changed));
  });

async function read(userId: string): Promise<ShownMap> {
  const text = await device.keyValue.get(accountKey('shownMemories', userId));
  if (text === null) return {};
  try {
    const stored: unknown = JSON.parse(text);
    return isMap(stored) ? stored : {};
  } catch (error) {
    reportUnread(error);
    return {};
  }
}

const isMap = (value: unknown): value is ShownMap =>
  typeof value === 'object' && value !== null && !Array.isArray(value);

const reportUnread = (error: unknown): void => AppLogger.error('[日记回忆] 读取新鲜度记录失败:', error);
