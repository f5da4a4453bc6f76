// A set in the order of one property.
import type { QueryValue } from '#platform/objectdb/query/queryValue.ts';
import type { StoredRecord } from '#platform/objectdb/records/StoredRecord.ts';
import { LiveSet } from './LiveSet.ts';

class SortedSet extends LiveSet {
  readonly source: LiveSet;
  readonly property: string;
  readonly isDescending: boolean;
  #sourceVersion = -1;

  constructor(source: LiveSet, property: string, isDescending: boolean) {
    super(source.records);
    this.source = source;
    this.property = property;
    this.isDescending = isDescending;
  }

  override filtered(query: string, values: readonly QueryValue[]): SortedSet {
    return sortedSet(this.source.filtered(query, values), this.property, this.isDescending);
  }

  protected override catchUp(): void {
    const sourceVersion = this.source.currentVersion();
    if (sourceVersion === this.#sourceVersion) return;
    this.#sourceVersion = sourceVersion;
    const sign = this.isDescending ? -1 : 1;
    this.items = this.source.currentItems().toSorted((a, b) => sign * this.#compare(a, b));
    this.version++;
  }

  /** Empty values come first. Equal ones keep the order that they have in the source. */
  #compare(a: StoredRecord, b: StoredRecord): number {
    const left = a.$get(this.property) as string | number | null;
    const right = b.$get(this.property) as string | number | null;
    if (left === right) return 0;
    if (left === null) return -1;
    if (right === null) return 1;
    return left < right ? -1 : 1;
  }
}

export function sortedSet(source: LiveSet, property: string, isDescending: boolean): SortedSet {
  const make = () => new SortedSet(source, property, isDescending);
  return source.derived.get(`sorted by ${property} ${isDescending}`, make) as SortedSet;
}
