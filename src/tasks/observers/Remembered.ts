/** A value that is worked out anew only when one of its sources is another than last time. */
export class Remembered<Value> {
  last: { readonly sources: readonly unknown[]; readonly value: Value } | null = null;

  get(sources: readonly unknown[], compute: () => Value): Value {
    if (!this.last || !isSameList(sources, this.last.sources)) this.last = { sources, value: compute() };
    return this.last.value;
  }
}

/** The same items in the same places. */
export const isSameList = (a: readonly unknown[], b: readonly unknown[]): boolean =>
  a.length === b.length && a.every((item, i) => item === b[i]);
