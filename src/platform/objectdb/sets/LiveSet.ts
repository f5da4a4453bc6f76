// A live set of records, shared by all who ask for the same one. It catches up with the changes when it is read, in a
// transaction too, so that uncommitted writes are seen and a rollback needs no special case.
import type { QueryValue } from '#platform/objectdb/query/queryValue.ts';
import type { ClassRecords } from '#platform/objectdb/records/ClassRecords.ts';
import type { StoredRecord } from '#platform/objectdb/records/StoredRecord.ts';
import { RecentCache } from './RecentCache.ts';

const MOST_DERIVED_SETS = 256;

/** A state of a set; the same object until the set or a record in it changes. */
export interface Snapshot {
  readonly items: readonly StoredRecord[];
  /** The last transaction at that time. What an open one has written so far counts as known. */
  readonly transaction: number;
}

export abstract class LiveSet {
  readonly records: ClassRecords;
  /** Sets made from this one, by what makes them. */
  readonly derived = new RecentCache<LiveSet>(MOST_DERIVED_SETS);
  protected items: readonly StoredRecord[] = [];
  /** Moves when the set or a record in it changes. */
  protected version = 0;
  #snapshot: Snapshot | null = null;
  #snapshotVersion = -1;

  constructor(records: ClassRecords) {
    this.records = records;
  }

  /** The part that passes a query, in the same order. */
  abstract filtered(query: string, values: readonly QueryValue[]): LiveSet;

  /** Brings `items` and `version` up to date. */
  protected abstract catchUp(): void;

  /** A new array after every change, never the old one changed. */
  currentItems(): readonly StoredRecord[] {
    this.catchUp();
    return this.items;
  }

  currentVersion(): number {
    this.catchUp();
    return this.version;
  }

  snapshot(): Snapshot {
    this.catchUp();
    if (this.#snapshot === null || this.#snapshotVersion !== this.version) {
      this.#snapshot = { items: this.items, transaction: this.records.store.transactionCount };
      this.#snapshotVersion = this.version;
    }
    return this.#snapshot;
  }
}
