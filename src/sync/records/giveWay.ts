// What becomes of a record on this device when it lies in somebody else's hands.
import { DOC_STATUS, isDeleted, pendingSyncInfo } from '#core/schema/bookkeeping.ts';
import type { SyncRun } from '#sync/run/SyncRun.ts';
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

/** Whether the run's account has made it. A record without a maker is the account itself. */
export function isOwn({ database, userId }: SyncRun, record: SyncedRecord): boolean {
  return ('createdBy' in record ? database.linkId(record, 'createdBy') : record._id) === userId;
}

/** The account has lost the list that it lies in. What the user has made there goes up, and the server says what becomes of it. */
export function settleInLostList(run: SyncRun, record: SyncedRecord): void {
  if (isOwn(run, record)) record.syncInfo = pendingSyncInfo();
  else giveWay(record);
}
