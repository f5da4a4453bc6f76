// What the indexes can contribute to a query.
import type { ClassRecords } from '#platform/objectdb/records/ClassRecords.ts';
import type { StoredRecord } from '#platform/objectdb/records/StoredRecord.ts';

export type IndexKey = string | number | boolean;

/** The index keys that can fit: all that pass every part that is given. */
export interface KeyFilter {
  readonly keys?: ReadonlySet<IndexKey>;
  readonly least?: IndexKey;
  readonly most?: IndexKey;
  /** What a text without an index contains. */
  readonly part?: RegExp;
}

/** For each way to fit the query, filters by property that all must pass. Null: look at every record. */
export type IndexPlan = readonly ReadonlyMap<string, KeyFilter>[] | null;

/** With more, an AND is not multiplied out: its better half narrows the search enough. */
const MOST_WAYS = 16;

export const fits = ({ keys, least, most }: KeyFilter, key: IndexKey): boolean =>
  (least === undefined || key >= least) &&
  (most === undefined || key <= most) &&
  (keys === undefined || keys.has(key));

export const planFor = (property: string, filter: KeyFilter): IndexPlan => [new Map([[property, filter]])];

export const eitherPlan = (a: IndexPlan, b: IndexPlan): IndexPlan => a && b && [...a, ...b];

export function bothPlans(a: IndexPlan, b: IndexPlan): IndexPlan {
  if (!a || !b) return a ?? b;
  if (a.length * b.length > MOST_WAYS) return a.length < b.length ? a : b;
  return a.flatMap((one) => b.map((other) => bothWays(one, other)));
}

function bothWays(
  a: ReadonlyMap<string, KeyFilter>,
  b: ReadonlyMap<string, KeyFilter>,
): Map<string, KeyFilter> {
  const all = new Map(a);
  for (const [property, filter] of b) all.set(property, bothFilters(all.get(property) ?? {}, filter));
  return all;
}

const bothFilters = (a: KeyFilter, b: KeyFilter): KeyFilter => ({
  keys: a.keys && b.keys ? new Set([...a.keys].filter((key) => b.keys!.has(key))) : (a.keys ?? b.keys),
  least: a.least !== undefined && b.least !== undefined && a.least > b.least ? a.least : (b.least ?? a.least),
  most: a.most !== undefined && b.most !== undefined && a.most < b.most ? a.most : (b.most ?? a.most),
  part: a.part ?? b.part,
});

/** Beyond this part of a class, testing every record in order is cheaper than collecting and sorting some. */
const WORTHWHILE_PART = 1 / 8;

/** The records that can pass a query, each once and in no order; null when indexes do not help. */
export function findCandidates(records: ClassRecords, plan: IndexPlan): readonly StoredRecord[] | null {
  if (!plan) return null;
  const ways: StoredRecord[][] = [];
  for (const filters of plan) {
    const groups = fewestRecords(records, filters);
    if (!groups) return null;
    ways.push(groups.flat());
  }
  // Only different ways to fit can lead to the same record.
  return ways.length === 1 ? ways[0]! : [...new Set(ways.flat())];
}

/** The groups of the index that leaves the fewest records; a search through texts only when no index helps. */
function fewestRecords(
  records: ClassRecords,
  filters: ReadonlyMap<string, KeyFilter>,
): readonly (readonly StoredRecord[])[] | null {
  let fewest: readonly (readonly StoredRecord[])[] | null = null;
  const most = records.byId.size * WORTHWHILE_PART;
  let least = most;
  for (const [name, filter] of filters) {
    if (!records.isIndexed(name)) continue;
    const groups = records.findByIndex(name, filter);
    const size = groups.reduce((sum, group) => sum + group.length, 0);
    if (size > least) continue;
    fewest = groups;
    least = size;
  }
  if (fewest) return fewest;
  for (const [name, { part }] of filters) {
    const found = part && records.findByText(name, part, most);
    if (found) return [[...found]];
  }
  return null;
}
