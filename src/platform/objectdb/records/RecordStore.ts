// The records of a database in memory, and the transactions that change them.
import type { AnyModel, Prop } from '#platform/objectdb/schema.ts';
import { ChangeNotifier } from '#platform/objectdb/sets/ChangeNotifier.ts';
import type { Table } from '#platform/objectdb/Storage.ts';
import { callOutside } from './callOutside.ts';
import { ClassRecords } from './ClassRecords.ts';
import { readObserver } from './readObserver.ts';
import type { StoredRecord } from './StoredRecord.ts';

export class RecordStore {
  isClosed = false;
  transaction: Transaction | null = null;
  /** Number of the last transaction; those that were rolled back count too. */
  transactionCount = 0;
  readonly notifier = new ChangeNotifier(this);
  readonly #classes = new Map<string, ClassRecords>();
  readonly #save: (records: Iterable<StoredRecord>) => void;
  #lastOrdinal = 0;

  constructor(schema: readonly AnyModel[], save: (records: Iterable<StoredRecord>) => void) {
    this.#save = save;
    for (const model of schema) this.#classes.set(model.modelName, new ClassRecords(this, model));
  }

  get classes(): Iterable<ClassRecords> {
    return this.#classes.values();
  }

  classRecords(name: string): ClassRecords {
    const records = this.#classes.get(name);
    if (!records) throw new Error(`the database was opened without the class ${name}`);
    return records;
  }

  /** Records of classes that are unknown now stay in storage; their ordinals stay taken. */
  load(table: Table): void {
    for (const ordinal of table.ordinals) this.#lastOrdinal = Math.max(this.#lastOrdinal, ordinal);
    this.#classes.get(table.className)?.load(table);
  }

  nextOrdinal(): number {
    return ++this.#lastOrdinal;
  }

  openTransaction(): Transaction {
    if (!this.transaction) throw new Error('records change only in a write transaction');
    return this.transaction;
  }

  write<Result>(change: () => Result): Result {
    if (this.isClosed) throw new Error('the database is closed');
    if (this.transaction) throw new Error('a write transaction is already open');
    const transaction = new Transaction();
    this.transaction = transaction;
    this.transactionCount++;
    let result: Result;
    try {
      result = change();
      refusePromise(result);
      emptyLinksTo(transaction.removed, this.classes);
    } catch (error) {
      transaction.rollBack();
      this.transaction = null;
      tellObserver(transaction);
      throw error;
    }
    this.transaction = null;
    if (transaction.touched.size > 0) this.#commit(transaction);
    for (const callback of transaction.afterCommit) callOutside(callback);
    return result;
  }

  #commit(transaction: Transaction): void {
    for (const record of transaction.touched) record.$commit = this.transactionCount;
    this.#save(transaction.touched);
    this.notifier.schedule();
    tellObserver(transaction);
  }
}

/** What an asynchronous function does after its first `await` would escape the transaction. */
function refusePromise(result: unknown): void {
  if (!(result instanceof Promise)) return;
  result.catch(() => {});
  throw new TypeError('a write transaction takes a synchronous function');
}

/** A rollback too: a computation in the transaction may have kept what it read there. */
function tellObserver({ touched, classesWithArrivals }: Transaction): void {
  callOutside(() => readObserver.current?.changed([...touched, ...classesWithArrivals]));
}

/** What one write transaction did, so that it can be undone, saved and told. */
class Transaction {
  /** Created, changed and removed records. */
  readonly touched = new Set<StoredRecord>();
  readonly removed = new Set<StoredRecord>();
  /** Classes that got a record: a link may have waited for it. */
  readonly classesWithArrivals = new Set<ClassRecords>();
  readonly afterCommit: (() => void)[] = [];
  readonly #undoSteps: (() => void)[] = [];

  onRollback(undo: () => void): void {
    this.#undoSteps.push(undo);
  }

  rollBack(): void {
    for (const undo of this.#undoSteps.toReversed()) undo();
  }
}

/** Links to removed records become empty for good, in the transaction that removed them. */
function emptyLinksTo(removed: ReadonlySet<StoredRecord>, classes: Iterable<ClassRecords>): void {
  const idsByClass = new Map<string, Set<unknown>>();
  for (const record of removed) {
    const { $records } = record;
    const id = record.$get('_id') as string;
    const isBack = $records.byId.has(id);
    if (isBack) continue;
    const ids = idsByClass.get($records.name);
    if (ids) ids.add(id);
    else idsByClass.set($records.name, new Set([id]));
  }
  if (idsByClass.size === 0) return;
  for (const records of classes) {
    for (const [name, prop] of records.shape.properties) {
      const ids = idsByClass.get(linkTarget(prop) ?? '');
      if (ids) emptyLinks(records, name, ids);
    }
  }
}

const linkTarget = ({ kind, target, of }: Prop): string | undefined =>
  of ? linkTarget(of) : kind === 'link' ? target : undefined;

function emptyLinks(records: ClassRecords, name: string, ids: ReadonlySet<unknown>): void {
  for (const record of records.byId.values()) {
    const held = record.$get(name);
    if (!Array.isArray(held)) {
      if (ids.has(held)) records.put(record, name, null);
    } else if (held.some((id) => ids.has(id))) {
      records.put(record, name, Object.freeze(held.filter((id) => !ids.has(id))));
    }
  }
}
