import type { Results } from '#platform/objectdb/Results.ts';

/** Makes one value for each collection. Equal queries are the same collection: screens that ask alike share the value. */
export function perCollection<Item, Value>(
  make: (results: Results<Item>) => Value,
): (results: Results<Item>) => Value {
  const values = new WeakMap<object, Value>();
  return (results) => {
    const value = values.get(results.$set) ?? make(results);
    values.set(results.$set, value);
    return value;
  };
}
