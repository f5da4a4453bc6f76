// Sends the records of one batch. The server takes or refuses its body as a whole, so a single record could hold up all others.
import { keptWords, withWordsOf } from '#core/records/textVersions.ts';
import { LARGEST_UPLOAD } from '#core/schema/schema.ts';
import type { Database } from '#platform/objectdb/Database.ts';
import { findModel, findRecord } from '#sync/records/SyncedRecord.ts';
import { byteLength, type UploadEntry } from './collectBatchUploadData.ts';
import { type BatchReply, type MarkResult, markUploaded, Refusals } from './markUploaded.ts';
import { NetworkError } from '#sync/run/askServer.ts';
import type { SyncRun } from '#sync/run/SyncRun.ts';
import type { WireRecord } from '#sync/records/serializeBySchema.ts';

type BatchOutcome = MarkResult & Pick<BatchReply, 'needsRefresh'>;

const NOTHING: BatchOutcome = { successCount: 0, failedCount: 0, hasLostAccess: false, needsRefresh: false };

interface Parts {
  /** null when nothing is known of the records: they stay as they are. */
  send: (entries: readonly UploadEntry[]) => Promise<BatchReply | null>;
  /** Kept with the records that the server refuses one by one. */
  lastError: string;
}

/** Bytes around the records. */
const ENVELOPE = 200;
const BODY_TOO_LARGE = 413;

export async function uploadBatch(
  run: SyncRun,
  entries: readonly UploadEntry[],
  parts: Parts,
): Promise<BatchOutcome> {
  const records = entries.flatMap(({ modelName, data }) => data.map((record) => ({ modelName, record })));
  const [first] = records;
  const single = records.length === 1 ? first! : null;
  const settle = (reply: BatchReply): BatchOutcome => ({
    ...markUploaded(run, entries, reply, parts.lastError),
    needsRefresh: reply.needsRefresh,
  });
  // Sent all the same, it would end in a broken connection, which looks like a missing network.
  if (single && byteLength(single.record) + ENVELOPE > LARGEST_UPLOAD) return settle(tooLong(single));
  keepSentWords(run.database, entries);
  try {
    const reply = await parts.send(entries);
    return reply ? settle(reply) : NOTHING;
  } catch (error) {
    if (!(error instanceof NetworkError) || error.status !== BODY_TOO_LARGE) throw error;
  }
  if (single) return settle(tooLong(single));
  const middle = Math.ceil(records.length / 2);
  const before = await uploadBatch(run, toEntries(records.slice(0, middle)), parts);
  const after = await uploadBatch(run, toEntries(records.slice(middle)), parts);
  return {
    successCount: before.successCount + after.successCount,
    failedCount: before.failedCount + after.failedCount,
    hasLostAccess: before.hasLostAccess || after.hasLostAccess,
    needsRefresh: before.needsRefresh || after.needsRefresh,
  };
}

/** Others may go on with a text of which no answer tells whether it has arrived. */
function keepSentWords(database: Database, entries: readonly UploadEntry[]): void {
  database.write(() => {
    for (const { modelName, data } of entries) {
      for (const sent of data) {
        const record = findRecord(database, findModel(database, modelName)!, sent._id as string);
        if (record && keptWords(record).length > 0) record.madeFrom = withWordsOf(modelName, record, sent);
      }
    }
  });
}

interface Named {
  modelName: string;
  record: WireRecord;
}

const toEntries = (records: readonly Named[]): UploadEntry[] =>
  Array.from(
    Map.groupBy(records, ({ modelName }) => modelName),
    ([modelName, group]) => ({
      modelName,
      data: group.map(({ record }) => record),
    }),
  );

/** As the server refuses a single record whose body it has taken. */
const tooLong = ({ modelName, record }: Named): BatchReply => ({
  refusals: new Map([[modelName, new Refusals([{ id: record._id as string, refused: 'tooLong' }])]]),
  redated: {},
  needsRefresh: false,
});
