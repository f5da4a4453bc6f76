import { isSameList } from './isSameList.ts';

/** A value that is worked out anew only when one of its sources is another than last time. */
export class Remembered<Value> {
  last: { readonly sources: readonly unknown[]; readonly value: Value } | null = null;

  get(sources: readonly unknown[], compute: () => Value): Value {
    if (!this.last || !isSameList(sources, this.last.sources)) this.last = { sources, value: compute() };
    return this.last.value;
  }
}
