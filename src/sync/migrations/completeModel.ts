// Writes what a record lacks, without making it newer: an edit that was made elsewhere on the same version must win.
import { type Changes, updateModel } from '#core/records/recordLayer.ts';
import type { LiveRecord } from '#platform/objectdb/LiveRecord.ts';
import type { SyncedRecord } from '#sync/records/SyncedRecord.ts';

/** The server takes the later of two versions, and the sent one of two that are equally old. */
export function completeModel<R extends LiveRecord>(record: R, changes: Changes<R>): void {
  const stamped = record as R & Pick<SyncedRecord, 'updatedAt' | 'changeTimes'>;
  const { updatedAt, changeTimes } = stamped;
  updateModel(record, changes);
  if (updatedAt) Object.assign(stamped, { updatedAt, changeTimes });
}
