// After an upload: each record learns what became of it.
import * as v from 'valibot';
import type { SyncRun } from '#sync/run/SyncRun.ts';
import { giveWay } from '#sync/records/giveWay.ts';
import { SyncStatusUtils } from '#sync/records/SyncStatusUtils.ts';
import { findModel, findRecord, type SyncedRecord } from '#sync/records/SyncedRecord.ts';
import type { WireRecord } from '#sync/records/serializeBySchema.ts';
import type { UploadEntry } from './collectBatchUploadData.ts';
import { restartDownload } from '#sync/download/syncStates.ts';

/** "failed": try again later. "lostAccess": the user may no longer write the record. */
type Refusal = 'failed' | 'lostAccess';

export const failedItems = v.nullish(
  v.array(v.object({ id: v.nullish(v.string()), lostAccess: v.nullish(v.boolean()) })),
);
type FailedItems = v.InferOutput<typeof failedItems>;

/** The records of one class that the server did not take. */
export class Refusals {
  readonly #byId: ReadonlyMap<string, Refusal>;
  /** An item without an id may mean any record: none may count as taken. */
  readonly #isAnyUnnamed: boolean;

  constructor(items: FailedItems) {
    const all = items ?? [];
    this.#isAnyUnnamed = all.some(({ id }) => !id);
    this.#byId = new Map(all.map(({ id, lostAccess }) => [id ?? '', lostAccess ? 'lostAccess' : 'failed']));
  }

  of(id: string): Refusal | null {
    return this.#byId.get(id) ?? (this.#isAnyUnnamed ? 'failed' : null);
  }
}

export interface MarkResult {
  successCount: number;
  failedCount: number;
  /** The server's versions of some records must be fetched in place of the device's. */
  hasLostAccess: boolean;
}

/** All entries in one write transaction. `lastError` is kept with the refused records. */
export function markUploaded(
  run: SyncRun,
  entries: readonly UploadEntry[],
  refusals: ReadonlyMap<string, Refusals>,
  lastError: string,
): MarkResult {
  const result = { successCount: 0, failedCount: 0, hasLostAccess: false };
  const { database } = run;
  database.write(() => {
    for (const { modelName, data } of entries) {
      const model = findModel(database, modelName)!;
      const refused = refusals.get(modelName);
      let isRestarted = false;
      for (const sent of data) {
        const record = findRecord(database, model, sent._id as string);
        const refusal = refused?.of(sent._id as string);
        if (refusal) result.failedCount += 1;
        else result.successCount += 1;
        // A change made during the upload has not reached the server: it stays pending.
        if (!record || !isUnchanged(record, sent)) continue;
        if (refusal === 'lostAccess') {
          giveWay(record);
          isRestarted = true;
        } else {
          record.syncInfo = refusal
            ? SyncStatusUtils.createFailedStatus(record.syncInfo, lastError, run.clock.now())
            : SyncStatusUtils.createSuccessStatus();
          // Known again once the record comes back with a download.
          record.serverUpdatedAt = null;
        }
      }
      if (isRestarted) {
        restartDownload(database, modelName);
        result.hasLostAccess = true;
      }
    }
  });
  return result;
}

const isUnchanged = ({ updatedAt }: SyncedRecord, sent: WireRecord): boolean =>
  (updatedAt?.toISOString() ?? null) === sent.updatedAt;
