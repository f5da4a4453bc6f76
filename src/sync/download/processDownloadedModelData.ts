// Writes records from the server into the database, except what is later there.
import { mergeVersions } from '#core/records/mergeVersions.ts';
import { countReviews } from '#core/records/reviewAllowance.ts';
import { DOC_STATUS, isDeleted, SyncStatus } from '#core/schema/bookkeeping.ts';
import { isReviewProperty, Note } from '#core/schema/Note.ts';
import type { Database } from '#platform/objectdb/Database.ts';
import { deserializeBySchema } from '#sync/records/deserializeBySchema.ts';
import { findModel, findRecord, type SyncedRecord } from '#sync/records/SyncedRecord.ts';
import { SyncStatusUtils } from '#sync/records/SyncStatusUtils.ts';
import type { WireRecord } from '#sync/records/serializeBySchema.ts';

/** Runs in the caller's write transaction, which one bad record undoes as a whole. */
export function processDownloadedModelData(
  database: Database,
  modelName: string,
  records: readonly WireRecord[],
): void {
  const model = records.length > 0 ? findModel(database, modelName) : null;
  const values = model ? records.map((record) => deserializeBySchema(record, model)) : [];
  storeRecords(database, modelName, values);
}

/** The same for records whose values have been read from the wire before. */
export function storeRecords(database: Database, modelName: string, records: readonly WireRecord[]): void {
  const model = records.length > 0 ? findModel(database, modelName) : null;
  for (const incoming of model ? records : []) {
    const stored = findRecord(database, model!, incoming._id as string);
    const { news, isAhead } = stored
      ? mergeVersions(modelName, incoming, stored)
      : { news: incoming, isAhead: false };
    if (stored && isAhead && isDeletedUnderEdit(incoming, stored)) continue;
    // What is later here has still to go up, or the page was late: the record's state holds, but the server's stamp isn't that of all
    // of it.
    const state = isAhead ? { serverUpdatedAt: null } : { syncInfo: SyncStatusUtils.createSuccessStatus() };
    const values = keepReview(news, incoming, stored);
    database.create(model!, { ...values, _id: incoming._id, ...state }, 'modified');
  }
}

/**
 * The upload has to come first. For this account, what was moved into somebody else's hands is deleted: the server keeps what was
 * written on it, but not on a deleted record. An ordinary deletion comes again.
 */
const isDeletedUnderEdit = ({ docStatus }: WireRecord, stored: SyncedRecord): boolean =>
  docStatus === DOC_STATUS.SOFT_DELETE &&
  !isDeleted(stored.docStatus) &&
  stored.syncInfo.status !== SyncStatus.SYNCED;

/** The server counts its reviews and never goes back: with fewer than the device and none that is newer, it has lost one. */
const hasLostReview = (incoming: Partial<Note>, stored: Note): boolean =>
  countReviews(incoming) < countReviews(stored) &&
  (incoming.aiGeneratedAt ?? 0) <= (stored.aiGeneratedAt ?? 0);

const isOfReview = (name: string): boolean => isReviewProperty(name) || name === 'aiHasRead';

/** A review that the server has lost stays on the device, which gives it back after the sync. */
function keepReview(
  news: Record<string, unknown>,
  incoming: object,
  stored: SyncedRecord | null,
): Record<string, unknown> {
  if (!(stored instanceof Note) || !hasLostReview(incoming, stored)) return news;
  return Object.fromEntries(Object.entries(news).filter(([name]) => !isOfReview(name)));
}
