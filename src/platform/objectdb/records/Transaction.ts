// What one write transaction did, so that it can be undone, saved and told.
import type { ClassRecords } from './ClassRecords.ts';
import type { StoredRecord } from './StoredRecord.ts';

export class Transaction {
  /** Created, changed and removed records. */
  readonly touched = new Set<StoredRecord>();
  readonly removed = new Set<StoredRecord>();
  /** Classes that got a record: a link may have waited for it. */
  readonly classesWithArrivals = new Set<ClassRecords>();
  readonly afterCommit: (() => void)[] = [];
  readonly #undoSteps: (() => void)[] = [];

  onRollback(undo: () => void): void {
    this.#undoSteps.push(undo);
  }

  rollBack(): void {
    for (const undo of this.#undoSteps.toReversed()) undo();
  }
}
