// The records of a class by the value of one property. Empty values are not in it.
import type { KeyFilter } from '#platform/objectdb/query/indexPlan.ts';
import type { Prop } from '#platform/objectdb/schema.ts';
import type { StoredRecord } from './StoredRecord.ts';

const DAY = 86_400_000;

/** Dates are filed by UTC day, so that a range of time touches few groups. */
export const indexKey = (prop: Prop, value: unknown): unknown =>
  prop.kind === 'date' ? Math.floor((value as number) / DAY) : value;

export class PropertyIndex {
  readonly #prop: Prop;
  readonly #groups = new Map<unknown, Set<StoredRecord>>();

  constructor(prop: Prop) {
    this.#prop = prop;
  }

  add(record: StoredRecord, value: unknown): void {
    if (value === null) return;
    const key = indexKey(this.#prop, value);
    const group = this.#groups.get(key);
    if (group) group.add(record);
    else this.#groups.set(key, new Set([record]));
  }

  remove(record: StoredRecord, value: unknown): void {
    if (value === null) return;
    const key = indexKey(this.#prop, value);
    const group = this.#groups.get(key);
    group?.delete(record);
    if (group?.size === 0) this.#groups.delete(key);
  }

  /** The groups that can hold records with the wanted values; some of their records may not fit. */
  find({ keys, fits }: KeyFilter): ReadonlySet<StoredRecord>[] {
    if (keys) return [...keys].flatMap((key) => this.#groups.get(key) ?? []);
    return [...this.#groups].filter(([key]) => fits(key)).map(([, group]) => group);
  }
}
