// Calls the listeners of live sets after commits, never inside a transaction.
import { callOutside } from '#platform/objectdb/records/callOutside.ts';
import type { RecordStore } from '#platform/objectdb/records/RecordStore.ts';
import type { StoredRecord } from '#platform/objectdb/records/StoredRecord.ts';
import type { LiveSet, Snapshot } from './LiveSet.ts';

type Listener = (changes: RecordChanges) => void;

interface Subscription {
  readonly set: LiveSet;
  readonly listener: Listener;
  /** The state of the set that the listener knows. */
  known: Snapshot;
  wantsFirstCall: boolean;
}

export class ChangeNotifier {
  readonly #store: RecordStore;
  readonly #subscriptions = new Set<Subscription>();
  #isScheduled = false;

  constructor(store: RecordStore) {
    this.#store = store;
  }

  /** Gives the function that ends the subscription. */
  subscribe(set: LiveSet, listener: Listener, wantsFirstCall: boolean): () => void {
    if (this.#store.transaction) throw new Error('subscribe outside the write transaction');
    const subscription: Subscription = { set, listener, known: set.snapshot(), wantsFirstCall };
    this.#subscriptions.add(subscription);
    if (wantsFirstCall) this.schedule();
    return () => this.#subscriptions.delete(subscription);
  }

  schedule(): void {
    if (this.#isScheduled) return;
    this.#isScheduled = true;
    queueMicrotask(() => this.#notify());
  }

  #notify(): void {
    this.#isScheduled = false;
    if (this.#store.isClosed) return;
    const calls = this.#collectCalls();
    for (const { log } of this.#store.classes) log.trim();
    for (const [subscription, changes] of calls) {
      if (this.#subscriptions.has(subscription)) callOutside(() => subscription.listener(changes));
    }
  }

  /** All change sets come before the first call: a listener may write, and that belongs to the next round. */
  #collectCalls(): [Subscription, RecordChanges][] {
    const calls: [Subscription, RecordChanges][] = [];
    const changesSince = new Map<Snapshot, RecordChanges>();
    for (const subscription of this.#subscriptions) {
      const { set, wantsFirstCall } = subscription;
      const current = set.snapshot();
      const known = wantsFirstCall ? current : subscription.known;
      if (current === known && !wantsFirstCall) continue;
      subscription.known = current;
      subscription.wantsFirstCall = false;
      const changes = changesSince.get(known) ?? changesBetween(known, current);
      changesSince.set(known, changes);
      if (wantsFirstCall || hasChanges(changes)) calls.push([subscription, changes]);
    }
    return calls;
  }
}

const hasChanges = ({ insertions, newModifications, deletions }: RecordChanges): boolean =>
  insertions.length + newModifications.length + deletions.length > 0;

interface RecordChanges {
  readonly items: readonly StoredRecord[];
  readonly insertions: number[];
  readonly newModifications: number[];
  readonly deletions: number[];
}

let lastMark = 0;

/** What happened to a set between two states. Marks on the records spare building sets of large collections. */
function changesBetween(before: Snapshot, after: Snapshot): RecordChanges {
  const inBefore = ++lastMark;
  const inAfter = ++lastMark;
  const changes: RecordChanges = { items: after.items, insertions: [], newModifications: [], deletions: [] };
  for (const record of before.items) record.$mark = inBefore;
  after.items.forEach((record, index) => {
    if (record.$mark !== inBefore) changes.insertions.push(index);
    else if (record.$commit > before.transaction) changes.newModifications.push(index);
    record.$mark = inAfter;
  });
  before.items.forEach((record, index) => {
    if (record.$mark !== inAfter) changes.deletions.push(index);
  });
  return changes;
}
