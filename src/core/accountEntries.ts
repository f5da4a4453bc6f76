// Entries of the key-value storage that every account has for itself. Whatever is kept under such a key goes with the account.
import { device } from '#platform/device/device.ts';

/** Each is followed by the account's id. */
const PREFIXES = {
  syncSettings: 'sync-settings-storage:',
  uploadCount: 'UPLOAD_USAGE_KEY_',
  uploadDay: 'LAST_UPLOAD_DATE_KEY_',
} as const;

export const accountKey = (entry: keyof typeof PREFIXES, userId: string): string => PREFIXES[entry] + userId;

export const removeAccountEntries = (userId: string): Promise<void> =>
  device.keyValue.remove(...Object.values(PREFIXES).map((prefix) => prefix + userId));
