// What becomes of a record on this device when it lies in somebody else's hands.
import { DOC_STATUS, isDeleted } from '#core/schema/bookkeeping.ts';
import type { SyncedRecord } from './SyncedRecord.ts';
import { SyncStatusUtils } from './SyncStatusUtils.ts';

/**
 * The user may no longer write this record. It counts as deleted until the server sends its own version, and loses against
 * any. Removing it would empty the links to it for good.
 */
export function giveWay(record: SyncedRecord): void {
  record.docStatus = DOC_STATUS.SOFT_DELETE;
  record.updatedAt = new Date(0);
  record.madeFrom = {};
  record.syncInfo = SyncStatusUtils.createSuccessStatus();
}

export const hasGivenWay = ({ docStatus, updatedAt }: SyncedRecord): boolean =>
  isDeleted(docStatus) && updatedAt?.getTime() === 0;
