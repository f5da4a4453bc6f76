// A database of live records: everything is read from memory, written in transactions and saved record by record.
import { callOutside } from '#platform/objectdb/records/callOutside.ts';
import type { ClassRecords } from '#platform/objectdb/records/ClassRecords.ts';
import { RecordStore } from '#platform/objectdb/records/RecordStore.ts';
import type { Row } from '#platform/objectdb/records/RowShape.ts';
import { StoredRecord } from '#platform/objectdb/records/StoredRecord.ts';
import { SaveQueue } from '#platform/objectdb/storage/SaveQueue.ts';
import { toEntries, toTable } from '#platform/objectdb/storage/tables.ts';
import { databaseNotices } from './databaseNotices.ts';
import type { LiveRecord } from './LiveRecord.ts';
import { Results } from './Results.ts';
import type { AnyModel, Input, Instance, ObjectId } from './schema.ts';
import type { Entry, Storage, Table } from './Storage.ts';

export type { Storage } from './Storage.ts';

interface DatabaseOptions {
  /** What the storage is known by, such as "/app/db/<user id>/qbtl.realm". */
  path?: string;
  /** All classes. Records of an older schema get the properties that they lack and keep those that are unknown now. */
  schema: readonly AnyModel[];
  schemaVersion: number;
  /** Without one the database lives in memory only. */
  storage?: Storage;
}

export class Database {
  readonly path: string;
  readonly schema: readonly AnyModel[];
  readonly schemaVersion: number;
  readonly #storage: Storage | undefined;
  readonly #saves: SaveQueue | undefined;
  readonly #store: RecordStore;
  #closing: Promise<boolean> | undefined;

  private constructor({ path = '', schema, schemaVersion, storage }: DatabaseOptions) {
    this.path = path;
    this.schema = schema;
    this.schemaVersion = schemaVersion;
    this.#storage = storage;
    this.#saves = storage && new SaveQueue(storage);
    this.#store = new RecordStore(schema, (records) => this.#saves?.add(records));
  }

  static async open(options: DatabaseOptions): Promise<Database> {
    const database = new Database(options);
    const damaged = await database.#load();
    if (damaged) void database.#mend(damaged);
    return database;
  }

  get isInTransaction(): boolean {
    return this.#store.transaction !== null;
  }

  get isClosed(): boolean {
    return this.#store.isClosed;
  }

  /** All records of a class, in the order in which they were created. */
  objects<M extends AnyModel>(model: M): Results<Instance<M>> {
    return new Results(this.#records(model).all);
  }

  find<M extends AnyModel>(model: M, id: string): Instance<M> | null {
    return (this.#records(model).byId.get(id) ?? null) as Instance<M> | null;
  }

  /** With the mode "modified" an existing record with the same key is updated: only what differs is written. */
  create<M extends AnyModel>(model: M, data: Input<M>, mode: 'never' | 'modified' = 'never'): Instance<M> {
    const records = this.#records(model);
    if (model.embedded)
      throw new Error(`${records.name}: embedded objects are made by assigning them to their owner`);
    this.#store.openTransaction();
    const row = data as Readonly<Row>;
    let record = records.byId.get(row._id as string);
    if (!record) record = records.create(row);
    else if (mode === 'modified') records.update(record, row);
    else throw new Error(`${records.name}: ${row._id as string} exists`);
    return record as unknown as Instance<M>;
  }

  /** Removes records for good. Links to them become empty. */
  delete(what: LiveRecord | Iterable<LiveRecord>): void {
    this.#store.openTransaction();
    const records =
      what instanceof StoredRecord ? [what] : ([...(what as Iterable<unknown>)] as StoredRecord[]);
    for (const record of records) {
      if (record.$owner)
        throw new Error(`${record.$records.name}: embedded objects are removed through their owner`);
      if (record.$isStored) record.$records.delete(record);
    }
  }

  /** Runs a synchronous function as one transaction: if it throws, nothing has happened. */
  write<Result>(change: () => Result): Result {
    return this.#store.write(change);
  }

  /**
   * Runs the function right after the commit of the open transaction, whoever opened it and before its `write` returns;
   * never after a rollback. Without an open transaction it runs at once.
   */
  afterCommit(callback: () => void): void {
    const { transaction } = this.#store;
    if (transaction) transaction.afterCommit.push(callback);
    else callOutside(callback);
  }

  /** Whether it is a record of this database, or was one before it was removed. */
  hasHeld(record: LiveRecord): boolean {
    return (record as StoredRecord).$records.store === this.#store;
  }

  /** The id that a link holds, also while its target has not arrived and the link reads null. */
  linkId(record: LiveRecord, property: string): ObjectId | null {
    return storedValue(record, property) as ObjectId | null;
  }

  /** The ids that a list of links holds, those of missing targets included. */
  linkIds(record: LiveRecord, property: string): readonly ObjectId[] {
    return storedValue(record, property) as readonly ObjectId[];
  }

  /** True once every commit so far is in storage, false when storage refuses; saving is then tried again by itself. */
  async saved(): Promise<boolean> {
    return this.#saves ? this.#saves.saved() : true;
  }

  /**
   * Saves and releases the storage; await it before opening the same path again. False when the last commits could not
   * be saved.
   */
  async close(): Promise<boolean> {
    if (this.isInTransaction) throw new Error('the database cannot close in a write transaction');
    this.#closing ??= this.#close();
    return this.#closing;
  }

  #records(model: AnyModel): ClassRecords {
    return this.#store.classRecords(model.modelName);
  }

  /** Reads all that can be read. Gives entries that remove what can't, or null when everything is here. */
  async #load(): Promise<readonly Entry[] | null> {
    const storage = this.#storage;
    if (!storage) return null;
    let damaged: Entry[];
    try {
      const tables = await storage.load();
      damaged = tables.flatMap((table) => this.#take(table));
    } catch (error) {
      await storage.close();
      throw error;
    }
    storage.onWanted = () => void this.#handOver();
    return damaged.length > 0 || storage.hasGaps ? damaged : null;
  }

  /** Gives entries that remove what is damaged. */
  #take(table: Table): Entry[] {
    try {
      this.#store.load(table);
      return [];
    } catch (error) {
      const { className, ordinals } = table;
      if (ordinals.length > 1) return toEntries(table).flatMap((entry) => this.#take(toTable([entry])));
      console.error(`${className} 的一条记录已损坏`, error);
      return ordinals.map((ordinal) => [ordinal, className, null]);
    }
  }

  /** The damage is forgotten only when whoever fetches the missing data can no longer forget that. */
  async #mend(damaged: readonly Entry[]): Promise<void> {
    callOutside(() => databaseNotices.partlyLost(this));
    if (this.isClosed || !(await this.saved())) return;
    try {
      if (damaged.length > 0) await this.#storage!.save(damaged);
      await this.#storage!.closeGaps?.();
    } catch (error) {
      console.warn('损坏的记录将在下次打开时再次发现', error);
    }
  }

  /** Unsaved commits stay here rather than get lost: the other window then waits in vain. */
  async #handOver(): Promise<void> {
    if (this.isClosed || !(await this.saved())) return;
    await this.close();
    callOutside(() => databaseNotices.takenOver(this.path));
  }

  async #close(): Promise<boolean> {
    this.#store.isClosed = true;
    const isSaved = await this.saved();
    this.#saves?.stop();
    await this.#storage?.close();
    return isSaved;
  }
}

const storedValue = (record: LiveRecord, property: string): unknown =>
  (record as unknown as StoredRecord).$get(property);
