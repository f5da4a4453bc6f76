// Key-value storage that lives as long as the test. It serves for the protected storage too.
import type { KeyValueStorage } from '#platform/device/device.ts';

export interface MemoryKeyValueStorage extends KeyValueStorage {
  /** What is stored, for tests to look at and to prepare. */
  readonly entries: Map<string, string>;
  /** Every call rejects with this error until it is null again. */
  failure: Error | null;
}

/** `secrets` go with everything else when the storage is cleared. */
export function memoryKeyValueStorage(secrets?: KeyValueStorage): MemoryKeyValueStorage {
  const entries = new Map<string, string>();
  const storage: MemoryKeyValueStorage = {
    entries,
    failure: null,
    get: (key) => attempt(() => entries.get(key) ?? null),
    async set(key, value) {
      await attempt(() => entries.set(key, value));
    },
    remove: (...keys) => attempt(() => keys.forEach((key) => entries.delete(key))),
    async clear() {
      await secrets?.clear();
      await attempt(() => entries.clear());
    },
  };
  async function attempt<T>(run: () => T): Promise<T> {
    if (storage.failure) throw storage.failure;
    return run();
  }
  return storage;
}
