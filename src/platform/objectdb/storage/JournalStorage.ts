// The journal of a database in IndexedDB.
import { type IDBPDatabase, openDB, unwrap } from 'idb';
import { databaseNotices } from '#platform/objectdb/databaseNotices.ts';
import type { Entry, Storage } from '#platform/objectdb/Storage.ts';
import { type Batch, FULL_BATCH, latestEntries, planRenewal, type Renewal } from './journal.ts';
import type { WindowLock } from './windowLock.ts';

const JOURNAL = 'journal';

export class JournalStorage implements Storage {
  onWanted?: () => void;
  readonly #name: string;
  readonly #lock: WindowLock;
  #connection: IDBPDatabase;

  private constructor(name: string, lock: WindowLock, connection: IDBPDatabase) {
    this.#name = name;
    this.#lock = lock;
    this.#connection = connection;
  }

  static async open(name: string, lock: WindowLock): Promise<JournalStorage> {
    return new JournalStorage(name, lock, await connect(name, true));
  }

  async load(): Promise<readonly Entry[]> {
    const journal = this.#connection.transaction(JOURNAL).store;
    const [keys, values] = await Promise.all([journal.getAllKeys(), journal.getAll()]);
    const batches = values.map((entries: Entry[], index): Batch => ({ key: keys[index] as number, entries }));
    const latest = latestEntries(batches);
    const renewal = planRenewal(batches, latest);
    // Its entries are copied before this call returns them.
    if (renewal) void this.#renew(renewal);
    if (latest.size > 0) void askForLastingStorage();
    return [...latest.values()].sort(([a], [b]) => a - b);
  }

  async save(entries: readonly Entry[]): Promise<void> {
    let transaction: IDBTransaction;
    let copies = entries;
    try {
      transaction = beginWriting(this.#connection);
    } catch {
      // Phones drop the connections of apps in the background.
      copies = structuredClone(entries);
      this.#connection = await connect(this.#name, false);
      transaction = beginWriting(this.#connection);
    }
    await write(transaction, { removed: [], entries: copies });
    void askForLastingStorage();
  }

  /** A failure leaves the journal as it was. */
  async #renew(renewal: Renewal): Promise<void> {
    try {
      await write(beginWriting(this.#connection), renewal);
    } catch (error) {
      console.warn('The journal stays as it is:', error);
    }
  }

  async close(): Promise<void> {
    this.#connection.close();
    this.#lock.release();
  }
}

/** Strict: a commit that counts as saved survives a crash of the whole device. */
const beginWriting = (connection: IDBPDatabase): IDBTransaction =>
  unwrap(connection).transaction(JOURNAL, 'readwrite', { durability: 'strict' });

/** All or nothing. Plain requests: the wrapped ones would each report a failure of their own. */
function write(transaction: IDBTransaction, { removed, entries }: Renewal): Promise<void> {
  return new Promise((resolve, reject) => {
    transaction.addEventListener('complete', () => resolve());
    transaction.addEventListener('abort', () =>
      reject(transaction.error ?? new Error('the save was aborted')),
    );
    const journal = transaction.objectStore(JOURNAL);
    try {
      for (const key of removed) journal.delete(key);
      for (let start = 0; start < entries.length; start += FULL_BATCH) {
        journal.add(entries.slice(start, start + FULL_BATCH));
      }
      transaction.commit();
    } catch (error) {
      // Without this the browser would commit what was done so far.
      transaction.abort();
      reject(error);
    }
  });
}

/** A database that vanished while it was open is not made anew: it would hold the latest changes only. */
async function connect(name: string, mayCreate: boolean): Promise<IDBPDatabase> {
  return openDB(name, 1, {
    upgrade(database, _oldVersion, _newVersion, transaction) {
      if (mayCreate) {
        database.createObjectStore(JOURNAL, { autoIncrement: true });
        return;
      }
      // The call fails for that reason; this promise would report it a second time.
      transaction.done.catch(() => {});
      transaction.abort();
    },
  });
}

let isAsked = false;

/** Asks the browser once a session not to delete the data when space runs short; to be called when there is some. */
async function askForLastingStorage(): Promise<void> {
  if (isAsked) return;
  isAsked = true;
  const { storage } = navigator;
  const isLasting = (await storage.persisted()) || (await storage.persist());
  if (!isLasting) databaseNotices.storageMayBeCleared();
}
