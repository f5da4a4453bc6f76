// One store of the device's database as a plain table of keys and values.
import type { DeviceDatabase, DeviceSchema } from './deviceDatabase.ts';

export interface KeyedStore<T> {
  get(key: string): Promise<T | undefined>;
  set(key: string, value: T): Promise<void>;
  /** All or none. */
  remove(...keys: string[]): Promise<void>;
  clear(): Promise<void>;
}

export function keyedStore<Name extends 'keyValue' | 'secrets'>(
  database: DeviceDatabase,
  name: Name,
): KeyedStore<DeviceSchema[Name]['value']> {
  return {
    get: async (key) => (await database()).get(name, key),
    async set(key, value) {
      await (await database()).put(name, value, key);
    },
    async remove(...keys) {
      const transaction = (await database()).transaction(name, 'readwrite');
      await Promise.all([...keys.map((key) => transaction.store.delete(key)), transaction.done]);
    },
    clear: async () => (await database()).clear(name),
  };
}
