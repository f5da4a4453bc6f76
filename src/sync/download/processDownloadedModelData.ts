// Writes records from the server into the database, unless the stored version wins.
import { DOC_STATUS } from '#core/schema/bookkeeping.ts';
import type { Database } from '#platform/objectdb/Database.ts';
import { deserializeBySchema } from '#sync/records/deserializeBySchema.ts';
import { findModel, findRecord } from '#sync/records/SyncedRecord.ts';
import { SyncStatusUtils } from '#sync/records/SyncStatusUtils.ts';
import type { WireRecord } from '#sync/records/serializeBySchema.ts';

interface ApplyResult {
  processedCount: number;
  /** Records that lost against the stored version. */
  skippedCount: number;
}

interface Version {
  docStatus?: number | null;
  updatedAt?: Date | null;
}

/** A hard deletion beats everything, then the later change; the server wins a tie, also over changes not yet uploaded. */
export function shouldUpdateObject(incoming: Version, stored: Version): boolean {
  if (incoming.docStatus === DOC_STATUS.HARD_DELETE) return true;
  if (stored.docStatus === DOC_STATUS.HARD_DELETE) return false;
  return !incoming.updatedAt || !stored.updatedAt || incoming.updatedAt >= stored.updatedAt;
}

/** Runs in the caller's write transaction, which one bad record undoes as a whole. */
export function processDownloadedModelData(
  database: Database,
  modelName: string,
  records: readonly WireRecord[],
): ApplyResult {
  const model = records.length > 0 ? findModel(database, modelName) : null;
  const values = model ? records.map((record) => deserializeBySchema(record, model)) : [];
  return storeRecords(database, modelName, values);
}

/** The same for records whose values have been read from the wire before. */
export function storeRecords(
  database: Database,
  modelName: string,
  records: readonly WireRecord[],
): ApplyResult {
  const result = { processedCount: 0, skippedCount: 0 };
  const model = records.length > 0 ? findModel(database, modelName) : null;
  for (const incoming of model ? records : []) {
    const stored = findRecord(database, model!, incoming._id as string);
    if (stored && !shouldUpdateObject(incoming, stored)) {
      result.skippedCount += 1;
      continue;
    }
    const values = { ...incoming, syncInfo: SyncStatusUtils.createSuccessStatus() };
    database.create(model!, values, 'modified');
    result.processedCount += 1;
  }
  return result;
}
