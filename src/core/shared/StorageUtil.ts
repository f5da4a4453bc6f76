// The key-value storage: typed texts, and the entries that every account has for itself.
import { type HomeDrawerPage, HomeDrawerType, STORAGE_DARWER_TYPE } from '#core/constants.ts';
import { AppLogger } from '#core/diagnostics/Logger.ts';
import { device } from '#platform/device/device.ts';

async function read(key: string): Promise<string> {
  try {
    return (await device.keyValue.get(key)) ?? '';
  } catch (error) {
    AppLogger.warn(`无法读取 "${key}"`, error);
    return '';
  }
}

async function write(key: string, text: string): Promise<void> {
  try {
    await device.keyValue.set(key, text);
  } catch (error) {
    AppLogger.warn(`无法保存 "${key}"`, error);
  }
}

function isDrawerPage(value: unknown): value is HomeDrawerPage {
  return (
    typeof value === 'object' &&
    value !== null &&
    'type' in value &&
    Object.values<unknown>(HomeDrawerType).includes(value.type)
  );
}

function parseDrawerPage(text: string): HomeDrawerPage {
  try {
    const page: unknown = JSON.parse(text);
    if (isDrawerPage(page)) return page;
  } catch {
    // Not JSON: the same as a page that this version doesn't know.
  }
  return { type: HomeDrawerType.today };
}

/** Nothing here ever rejects: what can't be read counts as missing. */
export const StorageUtil = {
  getBoolWithKey: async (key: string): Promise<boolean> => (await read(key)) === '1',
  setBoolWithKey: (key: string, flag: boolean): Promise<void> => write(key, flag ? '1' : '0'),

  /** 0 when nothing is stored, not-a-number when the text doesn't begin with a number. */
  getIntWithKey: async (key: string): Promise<number> => Number.parseInt((await read(key)) || '0', 10),
  setIntWithKey: (key: string, value: number): Promise<void> => write(key, String(value)),

  getStringWithKey: read,
  setStringWithKey: write,

  getDrawerType: async (): Promise<HomeDrawerPage> => parseDrawerPage(await read(STORAGE_DARWER_TYPE)),
  setDrawerType: (page: HomeDrawerPage): Promise<void> => write(STORAGE_DARWER_TYPE, JSON.stringify(page)),
};

/** Each is followed by the account's id. Whatever is kept under such a key goes with the account. */
const PREFIXES = {
  syncSettings: 'sync-settings-storage:',
  uploadCount: 'UPLOAD_USAGE_KEY_',
  uploadDay: 'LAST_UPLOAD_DATE_KEY_',
  unsentTask: 'unsent-task:',
  unsentFeedback: 'unsent-feedback:',
  shownMemories: 'DIARY_MEMORY_LAST_SHOWN_MAP_',
} as const;

export const accountKey = (entry: keyof typeof PREFIXES, userId: string): string => PREFIXES[entry] + userId;

export const removeAccountEntries = (userId: string): Promise<void> =>
  device.keyValue.remove(...Object.values(PREFIXES).map((prefix) => prefix + userId));
