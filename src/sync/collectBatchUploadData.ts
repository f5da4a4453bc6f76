// Gathers what still has to go to the server, class by class in the given order.
import { SyncLogger } from '#core/diagnostics/Logger.ts';
import type { Database } from '#platform/objectdb/Database.ts';
import { serializeBySchema } from './serializeBySchema.ts';
import { findModel, recordsOf, type SyncedRecord } from './SyncedRecord.ts';
import { SyncStatusUtils } from './SyncStatusUtils.ts';
import type { WireRecord } from './WireRecord.ts';

export interface UploadEntry {
  modelName: string;
  data: WireRecord[];
}

interface UploadBatch {
  entries: UploadEntry[];
  /** Whether records were left behind, or classes not looked at. */
  hasMore: boolean;
}

/** `now` is in epoch milliseconds: a refused record is left out until its wait is over. */
export const unsyncedRecords = (database: Database, modelName: string, now: number): SyncedRecord[] =>
  recordsOf(database, modelName).filter(({ syncInfo }) => SyncStatusUtils.shouldRetryUpload(syncInfo, now));

export const countAllUnsyncedData = (
  database: Database,
  modelNames: readonly string[],
  now: number,
): number => modelNames.reduce((total, name) => total + unsyncedRecords(database, name, now).length, 0);

export function collectBatchUploadData(
  database: Database,
  modelNames: readonly string[],
  batchSize: number,
  now: number,
): UploadBatch {
  const entries: UploadEntry[] = [];
  let room = batchSize;
  let hasMore = false;
  for (const modelName of modelNames) {
    if (room === 0) return { entries, hasMore: true };
    const unsynced = unsyncedRecords(database, modelName, now);
    const data = serializeModelData(database, modelName, unsynced, room);
    if (data.length > 0) entries.push({ modelName, data });
    if (data.length === room && data.length < unsynced.length) hasMore = true;
    room -= data.length;
  }
  return { entries, hasMore };
}

/** At most `limit` wire records. A record that can't be written down is passed over: it must not hold back those behind it. */
export function serializeModelData(
  database: Database,
  modelName: string,
  records: readonly SyncedRecord[],
  limit = records.length,
): WireRecord[] {
  const model = findModel(database, modelName);
  const data: WireRecord[] = [];
  for (const record of model ? records : []) {
    if (data.length === limit) break;
    try {
      data.push(serializeBySchema(record, model!, database));
    } catch (error) {
      SyncLogger.error(`【DATA_PROCESSOR】序列化 ${modelName} 数据失败:`, error);
    }
  }
  return data;
}
