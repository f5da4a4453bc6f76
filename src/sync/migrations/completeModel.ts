// Writes what a record lacks, without making it newer: an edit that was made elsewhere on the same version must win.
import { type Changes, updateModel } from '#core/records/recordLayer.ts';
import type { LiveRecord } from '#platform/objectdb/LiveRecord.ts';

/** The server takes the later of two versions, and the sent one of two that are equally old. */
export function completeModel<R extends LiveRecord>(record: R, changes: Changes<R>): void {
  const stamped = record as R & { updatedAt: Date | null };
  const { updatedAt } = stamped;
  updateModel(record, changes);
  if (updatedAt) stamped.updatedAt = updatedAt;
}
