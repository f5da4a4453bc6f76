import type { StoredRecord } from '#platform/objectdb/records/StoredRecord.ts';
import type { Snapshot } from './LiveSet.ts';

export interface RecordChanges {
  readonly items: readonly StoredRecord[];
  readonly insertions: number[];
  readonly newModifications: number[];
  readonly deletions: number[];
}

let lastMark = 0;

/** What happened to a set between two states. Marks on the records spare building sets of large collections. */
export function changesBetween(before: Snapshot, after: Snapshot): RecordChanges {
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
