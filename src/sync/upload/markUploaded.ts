// After an upload: each record learns what became of it.
import * as v from 'valibot';
import { isDeleted } from '#core/schema/bookkeeping.ts';
import { withoutWords, withWordsOf } from '#core/records/textVersions.ts';
import type { SyncRun } from '#sync/run/SyncRun.ts';
import { giveWay } from '#sync/records/giveWay.ts';
import { SyncStatusUtils } from '#sync/records/SyncStatusUtils.ts';
import { findModel, findRecord, type SyncedRecord } from '#sync/records/SyncedRecord.ts';
import type { WireRecord } from '#sync/records/serializeBySchema.ts';
import type { UploadEntry } from './collectBatchUploadData.ts';
import { type Reason, REASONS, tellRefused } from './refusedForGood.ts';
import { restartDownload } from '#sync/download/syncStates.ts';

/** "failed": try again later. "lostAccess": the user may no longer write the record. */
type Refusal = 'failed' | 'lostAccess' | Reason;

export const failedItems = v.nullish(
  v.array(
    v.object({
      id: v.nullish(v.string()),
      lostAccess: v.nullish(v.boolean()),
      /** Why the server will never take the record as it is. A later server may have more reasons. */
      refused: v.nullish(v.fallback(v.picklist(['tooLong', 'unreadable']), 'unreadable')),
    }),
  ),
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
    this.#byId = new Map(
      all.map(({ id, lostAccess, refused }) => [id ?? '', lostAccess ? 'lostAccess' : (refused ?? 'failed')]),
    );
  }

  of(id: string): Refusal | null {
    return this.#byId.get(id) ?? (this.#isAnyUnnamed ? 'failed' : null);
  }
}

/** By id: when the server counts records as changed whose date can't be. */
export const redated = v.nullish(v.record(v.string(), v.pipe(v.string(), v.isoTimestamp())), {});

/** What the server says of the records that it was sent. */
export interface BatchReply {
  /** By class name. */
  refusals: ReadonlyMap<string, Refusals>;
  redated: Readonly<Record<string, string>>;
  needsRefresh: boolean;
}

export interface MarkResult {
  successCount: number;
  failedCount: number;
  /** The server's versions of some records must be fetched in place of the device's. */
  hasLostAccess: boolean;
}

/** All entries in one write transaction. `lastError` is kept with the records that may be taken later. */
export function markUploaded(
  run: SyncRun,
  entries: readonly UploadEntry[],
  { refusals, redated }: BatchReply,
  lastError: string,
): MarkResult {
  const result = { successCount: 0, failedCount: 0, hasLostAccess: false };
  const { database } = run;
  const untold: { reason: Reason; record: WireRecord }[] = [];
  const markFailed = (record: SyncedRecord, sent: WireRecord, refusal: 'failed' | Reason) => {
    // Whoever has deleted a record doesn't miss it elsewhere.
    const reason = refusal === 'failed' || isDeleted(record.docStatus) ? null : refusal;
    const error = reason ? REASONS[reason].fault : lastError;
    // Once for each version that the user writes, not at every new attempt.
    if (reason && record.syncInfo.lastError !== error) untold.push({ reason, record: sent });
    record.syncInfo = SyncStatusUtils.createFailedStatus(record.syncInfo, error, run.clock.now());
  };
  database.write(() => {
    for (const { modelName, data } of entries) {
      const model = findModel(database, modelName)!;
      const refused = refusals.get(modelName);
      let isRestarted = false;
      for (const sent of data) {
        const updatedAt = redated[sent._id as string] ?? (sent.updatedAt as string | null);
        const record = findRecord(database, model, sent._id as string);
        const refusal = refused?.of(sent._id as string);
        if (refusal) result.failedCount += 1;
        else result.successCount += 1;
        if (record && !refusal) {
          record.madeFrom = withoutWords(record.madeFrom);
          if (!isUnchanged(record, sent))
            record.madeFrom = withWordsOf(modelName, record, { ...sent, updatedAt });
        }
        // A change made during the upload has not reached the server: it stays pending.
        if (!record || !isUnchanged(record, sent)) continue;
        if (refusal === 'lostAccess') {
          giveWay(record);
          isRestarted = true;
        } else {
          if (refusal) markFailed(record, sent, refusal);
          else record.syncInfo = SyncStatusUtils.createSuccessStatus();
          if (updatedAt !== sent.updatedAt) record.updatedAt = new Date(updatedAt!);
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
  tellRefused(untold);
  return result;
}

const isUnchanged = ({ updatedAt }: SyncedRecord, sent: WireRecord): boolean =>
  (updatedAt?.toISOString() ?? null) === sent.updatedAt;
