// The records of a class that pass a query, in the order in which they were created.
import {
  bindQuery,
  bothConditions,
  type Condition,
  EVERY_RECORD,
} from '#platform/objectdb/query/bindQuery.ts';
import { findCandidates } from '#platform/objectdb/query/indexPlan.ts';
import { parseQuery } from '#platform/objectdb/query/parseQuery.ts';
import { queryKey, type QueryValue } from '#platform/objectdb/query/queryValue.ts';
import type { ClassRecords } from '#platform/objectdb/records/ClassRecords.ts';
import { firstPlace } from '#platform/objectdb/records/firstPlace.ts';
import type { StoredRecord } from '#platform/objectdb/records/StoredRecord.ts';
import { LiveSet } from './LiveSet.ts';

/** So many changes are always applied one by one; more only while that is cheaper than filtering anew. */
const FEW_CHANGES = 64;
const WORTHWHILE_PART = 1 / 8;

export class FilteredSet extends LiveSet {
  readonly #parent: FilteredSet | null;
  /** What this set demands beyond its parent. */
  readonly #own: Condition;
  readonly #whole: Condition;
  /** How far the changes of the class are known. */
  #position = -1;
  /** The same for the classes that the query reads through links, summed up. */
  #linkedPosition = -1;

  constructor(records: ClassRecords, parent: FilteredSet | null = null, own: Condition = EVERY_RECORD) {
    super(records);
    this.#parent = parent;
    this.#own = own;
    this.#whole = parent === null ? own : bothConditions(parent.#whole, own);
  }

  override filtered(query: string, values: readonly QueryValue[]): FilteredSet {
    return this.derived.get(queryKey(query, values), () => {
      const condition = bindQuery(this.records, parseQuery(query), values);
      return new FilteredSet(this.records, this, condition);
    }) as FilteredSet;
  }

  protected override catchUp(): void {
    const { log } = this.records;
    const linkedPosition = this.#readLinkedLogs();
    const hasLinkedChanges = linkedPosition !== this.#linkedPosition;
    if (this.#position === log.end && !hasLinkedChanges) return;
    const changed = log.since(this.#position);
    if (changed && !hasLinkedChanges && this.#isWorthApplying(changed)) this.#apply(changed);
    else this.#filterAnew(changed);
    this.#position = log.markRead();
    this.#linkedPosition = linkedPosition;
  }

  #readLinkedLogs(): number {
    let sum = 0;
    for (const { log } of this.#whole.linked) sum += log.markRead();
    return sum;
  }

  #isWorthApplying(changed: readonly StoredRecord[]): boolean {
    const considered = this.#parent ? this.#parent.items.length : this.records.byId.size;
    return changed.length <= FEW_CHANGES + considered * WORTHWHILE_PART;
  }

  #apply(changed: readonly StoredRecord[]): void {
    let items: StoredRecord[] | null = null;
    let isTouched = false;
    for (const record of changed) {
      const current = items ?? this.items;
      const place = placeOf(current, record);
      const was = current[place] === record;
      const is = record.$isStored && this.#whole.matches(record);
      isTouched ||= was || is;
      if (was === is) continue;
      items ??= this.items.slice();
      if (is) items.splice(place, 0, record);
      else items.splice(place, 1);
    }
    if (items) this.items = items;
    if (isTouched) this.version++;
  }

  #filterAnew(changed: readonly StoredRecord[] | null): void {
    const items = this.#select();
    const isSame =
      changed !== null &&
      items.length === this.items.length &&
      items.every((record, index) => record === this.items[index]) &&
      !changed.some((record) => items[placeOf(items, record)] === record);
    if (isSame) return;
    this.items = items;
    this.version++;
  }

  #select(): readonly StoredRecord[] {
    const candidates = findCandidates(this.records, this.#whole.plan);
    if (candidates) return inOrder(candidates.filter(this.#whole.matches));
    if (this.#parent) return this.#parent.currentItems().filter(this.#own.matches);
    return inOrder([...this.records.byId.values()]);
  }
}

const inOrder = (records: StoredRecord[]): StoredRecord[] => records.sort((a, b) => a.$ordinal - b.$ordinal);

/** Where a record stands, or would stand, in a list ordered by ordinal. */
const placeOf = (items: readonly StoredRecord[], { $ordinal }: StoredRecord): number =>
  firstPlace(items, (item) => item.$ordinal >= $ordinal);
