// Gathers what still has to go to the server, class by class in the given order.
import { SyncLogger } from '#core/diagnostics/Logger.ts';
import type { Database } from '#platform/objectdb/Database.ts';
import { SYNC_CONSTANTS } from '#sync/SYNC_CONSTANTS.ts';
import { serializeBySchema, type WireRecord } from '#sync/records/serializeBySchema.ts';
import { findModel, recordsOf, type SyncedRecord } from '#sync/records/SyncedRecord.ts';
import { SyncStatusUtils } from '#sync/records/SyncStatusUtils.ts';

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
  now: number,
): UploadBatch {
  const entries: UploadEntry[] = [];
  const room = newRoom();
  let hasMore = false;
  for (const modelName of modelNames) {
    if (room.records === 0) return { entries, hasMore: true };
    const unsynced = unsyncedRecords(database, modelName, now);
    const { data, rest } = serializeModelData(database, modelName, unsynced, room);
    if (data.length > 0) entries.push({ modelName, data });
    if (rest.length > 0) hasMore = true;
  }
  return { entries, hasMore };
}

/** What one upload may still take. */
interface Room {
  records: number;
  bytes: number;
}

export const newRoom = (): Room => ({
  records: SYNC_CONSTANTS.MAX_BATCH_SIZE,
  bytes: SYNC_CONSTANTS.MAX_BATCH_BYTES,
});

const encoder = new TextEncoder();
export const byteLength = (record: WireRecord): number => encoder.encode(JSON.stringify(record)).length;

/**
 * As many of the records as there is room for, and those left behind. A record that can't be written down is passed over: it must
 * not hold back those behind it.
 */
export function serializeModelData(
  database: Database,
  modelName: string,
  records: readonly SyncedRecord[],
  room: Room,
): { data: WireRecord[]; rest: readonly SyncedRecord[] } {
  const model = findModel(database, modelName)!;
  const data: WireRecord[] = [];
  for (const [place, record] of records.entries()) {
    if (room.records === 0) return { data, rest: records.slice(place) };
    try {
      const written = serializeBySchema(record, model, database);
      const bytes = byteLength(written);
      const isFirst = room.records === SYNC_CONSTANTS.MAX_BATCH_SIZE;
      if (bytes > room.bytes && !isFirst) {
        room.records = 0;
        return { data, rest: records.slice(place) };
      }
      data.push(written);
      room.records -= 1;
      room.bytes -= bytes;
    } catch (error) {
      SyncLogger.error(`【DATA_PROCESSOR】序列化 ${modelName} 数据失败:`, error);
    }
  }
  return { data, rest: [] };
}
