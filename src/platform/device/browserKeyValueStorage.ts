// Key-value storage in IndexedDB.
import type { DeviceDatabase } from './deviceDatabase.ts';
import { keyedStore } from './keyedStore.ts';
import type { KeyValueStorage } from './KeyValueStorage.ts';

/** `secrets` go with everything else when the storage is cleared. */
export function browserKeyValueStorage(database: DeviceDatabase, secrets: KeyValueStorage): KeyValueStorage {
  const texts = keyedStore(database, 'keyValue');
  return {
    ...texts,
    get: async (key) => (await texts.get(key)) ?? null,
    async clear() {
      // Secrets first: a failure must not leave them behind alone.
      await secrets.clear();
      await texts.clear();
    },
  };
}
