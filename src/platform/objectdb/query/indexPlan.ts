// What the indexes can contribute to a query.

/** The index keys that fit: a known few, or whatever passes the test. */
export interface KeyFilter {
  readonly keys: ReadonlySet<unknown> | null;
  readonly fits: (key: unknown) => boolean;
}

/** For each way to fit the query, filters by property that all must pass. Null: look at every record. */
export type IndexPlan = readonly ReadonlyMap<string, KeyFilter>[] | null;

const MOST_WAYS = 16;

export const oneOf = (keys: ReadonlySet<unknown>): KeyFilter => ({ keys, fits: (key) => keys.has(key) });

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
  for (const [property, filter] of b) {
    const other = all.get(property);
    all.set(property, other ? bothFilters(other, filter) : filter);
  }
  return all;
}

function bothFilters(a: KeyFilter, b: KeyFilter): KeyFilter {
  const keys = a.keys ?? b.keys;
  return {
    keys: keys && new Set([...keys].filter((key) => a.fits(key) && b.fits(key))),
    fits: (key) => a.fits(key) && b.fits(key),
  };
}
