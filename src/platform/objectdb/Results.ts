// Live collections of records.
import { toQueryValue } from '#platform/objectdb/query/queryValue.ts';
import type { LiveSet, Snapshot } from '#platform/objectdb/sets/LiveSet.ts';
import { sortedSet } from '#platform/objectdb/sets/SortedSet.ts';

/** `deletions` are places in the collection as it was before, the others in `items`, as it was after the change. */
export interface Changes<Item = unknown> {
  readonly items: readonly Item[];
  readonly insertions: readonly number[];
  readonly newModifications: readonly number[];
  readonly deletions: readonly number[];
}

const resultsOfSnapshots = new WeakMap<Snapshot, Results<never>>();

export class Results<Item> implements Iterable<Item> {
  /** The engine's: the same for equal queries of a database. */
  readonly $set: LiveSet;

  constructor(set: LiveSet) {
    this.$set = set;
  }

  /** The records as they are now. A later change gives a new array: this one is safe to walk through while writing. */
  get items(): readonly Item[] {
    return this.$set.currentItems() as readonly unknown[] as readonly Item[];
  }

  get length(): number {
    return this.items.length;
  }

  [Symbol.iterator](): Iterator<Item> {
    return this.items[Symbol.iterator]();
  }

  /** The part that passes a query; `$0`, `$1` … stand for the arguments. */
  filtered(query: string, ...args: readonly unknown[]): Results<Item> {
    return new Results(this.$set.filtered(query, args.map(toQueryValue)));
  }

  sorted(property: keyof Item & string, isDescending = false): Results<Item> {
    return new Results(sortedSet(this.$set, property, isDescending));
  }

  /**
   * Calls the listener after commits that changed the collection or a record in it, never inside a transaction; with
   * `withFirstCall` also once soon, with the present state and no changes. Gives the function that ends it.
   */
  subscribe(listener: (changes: Changes<Item>) => void, withFirstCall = false): () => void {
    const { notifier } = this.$set.records.store;
    return notifier.subscribe(this.$set, listener as (changes: Changes) => void, withFirstCall);
  }

  /** Another object after each change, the same one in between: for hooks that compare by identity. */
  current(): Results<Item> {
    const snapshot = this.$set.snapshot();
    let current = resultsOfSnapshots.get(snapshot) as Results<Item> | undefined;
    if (!current) {
      current = new Results(this.$set);
      resultsOfSnapshots.set(snapshot, current as Results<never>);
    }
    return current;
  }
}
