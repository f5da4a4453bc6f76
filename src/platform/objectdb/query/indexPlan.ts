// What the indexes can contribute to a query.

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
