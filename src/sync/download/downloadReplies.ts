// Reads what the server sends. What has another shape ends the download before a record is touched.
import * as v from 'valibot';
import { nextTurn, type SyncRun } from '#sync/run/SyncRun.ts';
import { findModel } from '#sync/records/SyncedRecord.ts';
import { deserializeBySchema } from '#sync/records/deserializeBySchema.ts';
import type { WireRecord } from '#sync/records/serializeBySchema.ts';

const position = { lastSyncTime: v.nullish(v.string()), lastId: v.nullish(v.string()) };
const changes = v.nullish(
  v.array(v.custom<WireRecord>((record) => typeof record === 'object' && record !== null)),
  [],
);
const flag = v.nullish(v.boolean(), false);

const modelEntry = v.object({ modelName: v.string(), changes, ...position, hasMore: flag });
export type ModelEntry = v.InferOutput<typeof modelEntry>;

const listEntry = v.union([
  v.pipe(
    v.array(modelEntry),
    v.transform((models) => ({ models, contentUpdatedAt: null })),
  ),
  v.object({ models: v.nullish(v.array(modelEntry), []), contentUpdatedAt: v.nullish(v.string()) }),
]);
export type ListEntry = v.InferOutput<typeof listEntry>;

const pageData = v.object({
  single: v.nullish(v.array(modelEntry), []),
  openlist: v.nullish(v.record(v.string(), listEntry), {}),
});
export type PageData = v.InferOutput<typeof pageData>;

/** As the server counts it; `tableProgress` goes from 0 to 1. */
const progress = v.looseObject({
  tableProgress: v.optional(v.number(), 0),
  completedTables: v.optional(v.number(), 0),
  totalTables: v.optional(v.number(), 0),
});
export type DownloadProgress = v.InferOutput<typeof progress>;

const page = v.object({
  data: v.nullish(pageData, {}),
  nextCursor: v.optional(v.unknown()),
  hasMore: flag,
  progress: v.nullish(progress),
});
const modelPage = v.object({ changes, ...position, hasMore: flag });

function withData(answer: unknown): unknown {
  if (answer === null || answer === undefined) throw new Error('下载接口返回数据为空');
  return answer;
}

export const readPage = (answer: unknown) => v.parse(page, withData(answer));
export const readModelPage = (answer: unknown) => v.parse(modelPage, withData(answer));

const RECORDS_AT_ONCE = 100;

/** Prepares received records for the database, a few at a time: a large page must not keep the user waiting. */
export async function readChanges(
  run: SyncRun,
  { modelName, changes }: Pick<ModelEntry, 'modelName' | 'changes'>,
): Promise<WireRecord[]> {
  const model = changes.length > 0 ? findModel(run.database, modelName) : null;
  const values: WireRecord[] = [];
  for (const record of model ? changes : []) {
    values.push(deserializeBySchema(record, model!));
    if (values.length % RECORDS_AT_ONCE === 0) await nextTurn(run);
  }
  return values;
}
