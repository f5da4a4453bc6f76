// Storage in the browser: one IndexedDB database for each path, in it one value for each record.
import { deleteDB, type IDBPDatabase, openDB, unwrap } from 'idb';
import { askForLastingStorage } from '#platform/objectdb/storage/askForLastingStorage.ts';
import type { Entry, Storage } from './Storage.ts';
import { lockForWindow, type WindowLock } from '#platform/objectdb/storage/windowLock.ts';

const NAME_PREFIX = 'objectdb:';
const RECORDS = 'records';

/**
 * Throws a `DatabaseInUseError` while another window has the database open; with `takeOver` that window is asked to
 * save, close it and hand it over.
 */
export async function indexedDbStorage(path: string, { takeOver = false } = {}): Promise<Storage> {
  const name = NAME_PREFIX + path;
  let storage: IndexedDbStorage | undefined;
  const lock = await lockForWindow(name, takeOver, () => storage?.onWanted?.());
  try {
    storage = new IndexedDbStorage(name, lock, await connect(name, true));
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

class IndexedDbStorage implements Storage {
  onWanted?: () => void;
  readonly #name: string;
  readonly #lock: WindowLock;
  /** Null after the browser dropped the connection, as phones do in the background. */
  #connection: IDBPDatabase | null;

  constructor(name: string, lock: WindowLock, connection: IDBPDatabase) {
    this.#name = name;
    this.#lock = lock;
    this.#connection = connection;
  }

  async load(): Promise<readonly Entry[]> {
    const entries = (await this.#connection!.getAll(RECORDS)) as Entry[];
    if (entries.length > 0) void askForLastingStorage();
    return entries;
  }

  async save(entries: readonly Entry[]): Promise<void> {
    if (this.#connection) {
      await this.#put(this.#connection, entries);
    } else {
      const copies = structuredClone(entries);
      this.#connection = await connect(this.#name, false);
      await this.#put(this.#connection, copies);
    }
    void askForLastingStorage();
  }

  async close(): Promise<void> {
    this.#connection?.close();
    this.#lock.release();
  }

  /** Plain requests: no promise for each record, and no stray rejection for each when the disk is full. */
  #put(connection: IDBPDatabase, entries: readonly Entry[]): Promise<void> {
    return new Promise((resolve, reject) => {
      const transaction = this.#beginTransaction(connection);
      transaction.addEventListener('complete', () => resolve());
      transaction.addEventListener('abort', () =>
        reject(transaction.error ?? new Error('the save was aborted')),
      );
      const records = transaction.objectStore(RECORDS);
      for (const entry of entries) {
        const [ordinal, , row] = entry;
        if (row) records.put(entry, ordinal);
        else records.delete(ordinal);
      }
      transaction.commit();
    });
  }

  /** Strict: a commit that counts as saved survives a crash of the whole device. */
  #beginTransaction(connection: IDBPDatabase): IDBTransaction {
    try {
      return unwrap(connection).transaction(RECORDS, 'readwrite', { durability: 'strict' });
    } catch (error) {
      this.#connection = null;
      throw error;
    }
  }
}

/** A database that vanished while it was open is not made anew: it would hold the latest changes only. */
async function connect(name: string, mayCreate: boolean): Promise<IDBPDatabase> {
  return openDB(name, 1, {
    upgrade(database, _oldVersion, _newVersion, transaction) {
      if (mayCreate) {
        database.createObjectStore(RECORDS);
        return;
      }
      // The call fails for that reason; this promise would report it a second time.
      transaction.done.catch(() => {});
      transaction.abort();
    },
  });
}
