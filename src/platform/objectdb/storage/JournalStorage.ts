// The journal of a database in IndexedDB.
import { type IDBPDatabase, openDB, unwrap } from 'idb';
import { databaseNotices } from '#platform/objectdb/databaseNotices.ts';
import type { Entry, Storage, Table } from '#platform/objectdb/Storage.ts';
import {
  type Batch,
  latestOf,
  planRenewal,
  presentIn,
  readBatch,
  type Renewal,
  toBatches,
  VERSION,
} from './journal.ts';
import { isPackedTable, type PackedTable, packTable, unpackTable } from './packedTables.ts';
import type { WindowLock } from './windowLock.ts';

const JOURNAL = 'journal';
/** Milliseconds after each failed attempt to read a part: a storage in trouble is often back at once. */
const READ_PAUSES = [300, 1000, 0];

export class JournalStorage implements Storage {
  onWanted?: () => void;
  readonly #name: string;
  readonly #lock: WindowLock;
  #connection: IDBPDatabase;
  /** With what is left of them. */
  #damaged: readonly Batch[] = [];

  private constructor(name: string, lock: WindowLock, connection: IDBPDatabase) {
    this.#name = name;
    this.#lock = lock;
    this.#connection = connection;
  }

  static async open(name: string, lock: WindowLock): Promise<JournalStorage> {
    return new JournalStorage(name, lock, await connect(name, true));
  }

  get hasGaps(): boolean {
    return this.#damaged.length > 0;
  }

  async load(): Promise<readonly Table[]> {
    const found = await this.#read();
    const batches = found.map(({ key, value }) => ({ key, ...readBatch(unpack(value)) }));
    this.#damaged = batches.filter(({ isDamaged }) => isDamaged);
    const latest = latestOf(batches);
    if (!this.hasGaps) void this.#renew(found, planRenewal(batches, latest));
    if (latest.length > 0) void askForLastingStorage();
    return presentIn(latest);
  }

  /** Chromium reads the large values side by side when each is asked for alone. */
  async #read(): Promise<Found[]> {
    const { store, done } = this.#connection.transaction(JOURNAL);
    // The reads fail for the same reason.
    done.catch(() => {});
    const keys = (await store.getAllKeys()) as number[];
    try {
      return await Promise.all(keys.map(async (key) => ({ key, value: await store.get(key) })));
    } catch (error) {
      console.error('日志的一部分无法读取', error);
      return this.#readApart(keys, error);
    }
  }

  /** One value that is damaged spoils the transaction of all. */
  async #readApart(keys: readonly number[], reason: unknown): Promise<Found[]> {
    const found = await Promise.all(
      keys.map(async (key) => ({ key, value: await this.#readPatiently(key) })),
    );
    // A storage that gives nothing at all may be well again later, unless the browser says that the data is gone.
    const isGone = (reason as Error).name === 'NotReadableError';
    if (!isGone && found.every(({ value }) => value === undefined)) throw reason;
    return found;
  }

  /** Undefined when it can't be read. */
  async #readPatiently(key: number): Promise<unknown> {
    for (const pause of READ_PAUSES) {
      try {
        return await this.#connection.get(JOURNAL, key);
      } catch {
        await new Promise((resolve) => setTimeout(resolve, pause));
      }
    }
    return undefined;
  }

  async closeGaps(): Promise<void> {
    await write(beginWriting(this.#connection), (journal) => {
      for (const { key, tables } of this.#damaged) {
        if (tables.length > 0) journal.put(pack(tables), key);
        else journal.delete(key);
      }
    });
    this.#damaged = [];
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
    await write(transaction, renewing({ removed: [], entries: copies }));
    void askForLastingStorage();
  }

  /**
   * A failure leaves the journal as it was. What earlier versions stored is packed batch by batch, one at each start: all of it at once
   * would hold that up.
   */
  async #renew(found: readonly Found[], renewal: Renewal | null): Promise<void> {
    const older = found.find(({ value }) => !(value as readonly unknown[]).every(isPackedTable));
    try {
      if (renewal) await write(beginWriting(this.#connection), renewing(renewal));
      else if (older) {
        const tables = pack(readBatch(older.value).tables);
        await write(beginWriting(this.#connection), (journal) => journal.put(tables, older.key));
      }
    } catch (error) {
      console.warn('日志保持原样:', error);
    }
  }

  async close(): Promise<void> {
    this.#connection.close();
    this.#lock.release();
  }
}

interface Found {
  key: number;
  value: unknown;
}

/** Strict: a commit that counts as saved survives a crash of the whole device. */
const beginWriting = (connection: IDBPDatabase): IDBTransaction =>
  unwrap(connection).transaction(JOURNAL, 'readwrite', { durability: 'strict' });

const renewing =
  ({ removed, entries }: Renewal) =>
  (journal: IDBObjectStore): void => {
    for (const key of removed) journal.delete(key);
    for (const batch of toBatches(entries)) journal.add(pack(batch));
  };

const pack = (tables: readonly Table[]): readonly PackedTable[] => tables.map(packTable);

/** What is damaged or of an earlier version stays as it is. */
const unpack = (value: unknown): unknown =>
  Array.isArray(value)
    ? value.map((part: unknown) => (isPackedTable(part) ? unpackTable(part) : part))
    : value;

/** All or nothing. Plain requests: the wrapped ones would each report a failure of their own. */
function write(transaction: IDBTransaction, change: (journal: IDBObjectStore) => void): Promise<void> {
  return new Promise((resolve, reject) => {
    transaction.addEventListener('complete', () => resolve());
    transaction.addEventListener('abort', () =>
      reject(transaction.error ?? new Error('the save was aborted')),
    );
    try {
      change(transaction.objectStore(JOURNAL));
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
  return openDB(name, VERSION, {
    upgrade(database, oldVersion, _newVersion, transaction) {
      if (oldVersion > 0) return;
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
