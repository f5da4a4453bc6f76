// The records of a class by the value of one property. Empty values are not in it.
import { fits, type IndexKey, type KeyFilter } from '#platform/objectdb/query/indexPlan.ts';
import type { Prop } from '#platform/objectdb/schema.ts';
import { firstPlace } from './firstPlace.ts';
import type { StoredRecord } from './StoredRecord.ts';

const DAY = 86_400_000;

/** Dates are filed by UTC day, so that a range of time touches few groups. */
export const indexKey = (prop: Prop, value: unknown): IndexKey =>
  prop.kind === 'date' ? Math.floor((value as number) / DAY) : (value as IndexKey);

export class PropertyIndex {
  readonly #prop: Prop;
  /** Lists: a start puts thousands of records into them, and a set takes several times as long for each. */
  readonly #groups = new Map<IndexKey, StoredRecord[]>();
  /** The keys in order, until one comes or goes. */
  #sortedKeys: readonly IndexKey[] | null = null;

  constructor(prop: Prop) {
    this.#prop = prop;
  }

  add(record: StoredRecord, value: unknown): void {
    if (value === null) return;
    const key = indexKey(this.#prop, value);
    const group = this.#groups.get(key);
    if (group) {
      group.push(record);
    } else {
      this.#groups.set(key, [record]);
      this.#sortedKeys = null;
    }
  }

  remove(record: StoredRecord, value: unknown): void {
    if (value === null) return;
    const key = indexKey(this.#prop, value);
    const group = this.#groups.get(key)!;
    group.splice(group.indexOf(record), 1);
    if (group.length > 0) return;
    this.#groups.delete(key);
    this.#sortedKeys = null;
  }

  /** The groups that can hold records with the wanted values; some of their records may not fit. */
  find(filter: KeyFilter): (readonly StoredRecord[])[] {
    const keys = filter.keys
      ? [...filter.keys].filter((key) => fits(filter, key))
      : this.#keysInRange(filter);
    return keys.map((key) => this.#groups.get(key) ?? []);
  }

  #keysInRange({ least, most }: KeyFilter): readonly IndexKey[] {
    this.#sortedKeys ??= [...this.#groups.keys()].sort((a, b) => (a < b ? -1 : 1));
    const keys = this.#sortedKeys;
    return keys.slice(
      least === undefined ? 0 : firstPlace(keys, (key) => key >= least),
      most === undefined ? keys.length : firstPlace(keys, (key) => key > most),
    );
  }
}
