// Storage in memory, for tests and for runs without a browser. A database opened with it again finds its records.
import type { Entry, Storage } from './Storage.ts';
import { toTables } from './storage/tables.ts';

export function memoryStorage(): Storage {
  const entries = new Map<number, Entry>();
  return {
    async load() {
      return structuredClone(toTables([...entries.values()].sort(([a], [b]) => a - b)));
    },
    async save(changed) {
      for (const entry of structuredClone(changed)) {
        const [ordinal, , row] = entry;
        if (row) entries.set(ordinal, entry);
        else entries.delete(ordinal);
      }
    },
    async close() {},
  };
}
