// Storage in the browser: one IndexedDB database for each path.
import { deleteDB } from 'idb';
import { JournalStorage } from '#platform/objectdb/storage/JournalStorage.ts';
import { lockForWindow } from '#platform/objectdb/storage/windowLock.ts';
import type { Storage } from './Storage.ts';

const NAME_PREFIX = 'database:';

/**
 * Throws a `DatabaseInUseError` while another window has the database open; with `takeOver` that window is asked to
 * save, close it and hand it over.
 */
export async function indexedDbStorage(path: string, { takeOver = false } = {}): Promise<Storage> {
  const name = NAME_PREFIX + path;
  let storage: Storage | undefined;
  const lock = await lockForWindow(name, takeOver, () => storage?.onWanted?.());
  try {
    storage = await JournalStorage.open(name, lock);
    return storage;
  } catch (error) {
    lock.release();
    throw error;
  }
}

/** The paths of all databases of this device. */
export async function databasePaths(): Promise<string[]> {
  const databases = await indexedDB.databases();
  return databases
    .map(({ name = '' }) => name)
    .filter((name) => name.startsWith(NAME_PREFIX))
    .map((name) => name.slice(NAME_PREFIX.length));
}

/** Deletes a closed database; one that is open in any window throws a `DatabaseInUseError`. */
export async function removeDatabase(path: string): Promise<void> {
  const name = NAME_PREFIX + path;
  const lock = await lockForWindow(name, false, () => {});
  try {
    await deleteDB(name);
  } finally {
    lock.release();
  }
}
