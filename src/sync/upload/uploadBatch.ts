// Sends the records of one batch. The server takes or refuses its body as a whole, so a single record could hold up all others.
import { toast } from '#core/ports.ts';
import { LARGEST_UPLOAD, UPLOAD_MODEL_LIST } from '#core/schema/schema.ts';
import type { Database } from '#platform/objectdb/Database.ts';
import { byteLength, type UploadEntry } from './collectBatchUploadData.ts';
import { type MarkResult, markUploaded, Refusals } from './markUploaded.ts';
import { NetworkError } from '#sync/run/askServer.ts';
import { findModel, findRecord, recordsOf } from '#sync/records/SyncedRecord.ts';
import type { SyncRun } from '#sync/run/SyncRun.ts';
import type { WireRecord } from '#sync/records/serializeBySchema.ts';

export interface BatchReply {
  /** By class name. */
  refusals: ReadonlyMap<string, Refusals>;
  needsRefresh: boolean;
}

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
const TOO_LONG = '内容太长';

export async function uploadBatch(
  run: SyncRun,
  entries: readonly UploadEntry[],
  parts: Parts,
): Promise<BatchOutcome> {
  const records = entries.flatMap(({ modelName, data }) => data.map((record) => ({ modelName, record })));
  const [first] = records;
  const single = records.length === 1 ? first! : null;
  // Sent all the same, it would end in a broken connection, which looks like a missing network.
  if (single && byteLength(single.record) + ENVELOPE > LARGEST_UPLOAD) return refuseTooLong(run, single);
  try {
    const reply = await parts.send(entries);
    if (!reply) return NOTHING;
    return {
      ...markUploaded(run, entries, reply.refusals, parts.lastError),
      needsRefresh: reply.needsRefresh,
    };
  } catch (error) {
    if (!(error instanceof NetworkError) || error.status !== BODY_TOO_LARGE) throw error;
  }
  if (single) return refuseTooLong(run, single);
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

/** Whether a text is on this device alone, and stays so until it is shortened. */
export const holdsTooLong = (database: Database): boolean =>
  UPLOAD_MODEL_LIST.some((modelName) =>
    recordsOf(database, modelName).some(({ syncInfo }) => syncInfo.lastError === TOO_LONG),
  );

/** Tells the user once for each version that they write, not at every new attempt. */
function refuseTooLong(run: SyncRun, { modelName, record }: Named): BatchOutcome {
  const id = record._id as string;
  const stored = findRecord(run.database, findModel(run.database, modelName)!, id);
  const isKnown = stored?.syncInfo.lastError === TOO_LONG;
  const refusals = new Map([[modelName, new Refusals([{ id }])]]);
  const result = markUploaded(run, [{ modelName, data: [record] }], refusals, TOO_LONG);
  if (!isKnown) {
    toast.info({
      text1: '内容太长，无法同步',
      text2: `${nameOf(record)}仍保存在此设备上，缩短后会自动同步`,
    });
  }
  return { ...result, needsRefresh: false };
}

function nameOf({ title, name, content }: WireRecord): string {
  const text = [title, name, content].find((each) => typeof each === 'string' && each.trim() !== '');
  if (text === undefined) return '一条内容';
  const letters = Array.from((text as string).trim().slice(0, 100));
  return `“${letters.slice(0, 12).join('')}${letters.length > 12 ? '…' : ''}”`;
}
