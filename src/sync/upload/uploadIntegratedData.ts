// Sends every pending record of all classes, in batches, and marks what became of it.
import * as v from 'valibot';
import { toast } from '#core/ports.ts';
import { UPLOAD_MODEL_LIST } from '#core/schema/schema.ts';
import { askKnownServer } from '#sync/run/askKnownServer.ts';
import { collectBatchUploadData, countAllUnsyncedData, type UploadEntry } from './collectBatchUploadData.ts';
import { type BatchReply, failedItems, redated, Refusals } from './markUploaded.ts';
import { reportFailure } from '#sync/run/reportFailure.ts';
import { SYNC_CONSTANTS } from '#sync/SYNC_CONSTANTS.ts';
import { nextTurn, type SyncRun } from '#sync/run/SyncRun.ts';
import { uploadBatch } from './uploadBatch.ts';

export interface UploadResult {
  /** The server holds newer versions of what was sent: a download is due. */
  needsRefresh: boolean;
}

export interface UploadProgress extends UploadResult {
  /** From 0 to 1. */
  tableProgress: number;
  syncCompleted: boolean;
}

const uploadReply = v.object({
  success: v.optional(v.boolean(), false),
  message: v.nullish(v.string()),
  needsRefresh: v.nullish(v.boolean()),
  models: v.nullish(
    v.record(
      v.string(),
      v.object({
        failedItems,
        redated,
        needsRefresh: v.nullish(v.boolean()),
        /** What the user wrote in a list that they have lost meanwhile lies in their inbox now. */
        isKeptInInbox: v.nullish(v.boolean()),
      }),
    ),
  ),
});

export async function uploadIntegratedData(
  run: SyncRun,
  onProgress: (progress: UploadProgress) => void = () => {},
): Promise<UploadResult> {
  let total = 0;
  let processed = 0;
  let attempts = 0;
  let needsRefresh = false;
  const report = (syncCompleted: boolean) =>
    onProgress({
      tableProgress: total === 0 ? 1 : Math.min(1, processed / total),
      syncCompleted,
      needsRefresh,
    });

  try {
    total = countAllUnsyncedData(run.database, UPLOAD_MODEL_LIST, run.clock.now());
    for (let hasMore = true; hasMore;) {
      const batch = collectBatchUploadData(run.database, UPLOAD_MODEL_LIST, run.clock.now());
      ({ hasMore } = batch);
      if (batch.entries.length === 0) {
        report(true);
        break;
      }
      attempts += 1;
      const outcome = await uploadBatch(run, batch.entries, {
        send: (entries) => send(run, entries),
        lastError: '上传失败',
      });
      processed += outcome.successCount;
      needsRefresh ||= outcome.needsRefresh || outcome.hasLostAccess;
      report(!hasMore);
      if (hasMore) await nextTurn(run);
    }
    return { needsRefresh };
  } catch (error) {
    await reportFailure(run, error, {
      modelName: 'INTEGRATED',
      operation: 'upload',
      title: `【UPLOAD】上传失败: 第 ${attempts} 次请求`,
      reportInfo: { type: 'uploadIntegrated', extraInfo: { attemptCount: attempts, totalRecords: total } },
      details: {
        batchSize: SYNC_CONSTANTS.MAX_BATCH_SIZE,
        totalUnsyncedCount: total,
        processedCount: processed,
      },
    });
    throw error;
  }
}

async function send(run: SyncRun, entries: readonly UploadEntry[]): Promise<BatchReply> {
  const answer = await askKnownServer(run, 'sync/upload/integrated', () => ({ data: entries }), '上传失败');
  const reply = v.parse(uploadReply, answer);
  if (!reply.success) throw new Error(`上传失败: ${reply.message || '未知错误'}`);
  const models = Object.entries(reply.models ?? {});
  if (models.some(([, { isKeptInInbox }]) => isKeptInInbox))
    toast.info({ text1: '清单已被删除或移除', text2: '你在其中写的内容已移到收集箱' });
  return {
    refusals: new Map(models.map(([name, model]) => [name, new Refusals(model.failedItems)])),
    redated: Object.assign({}, ...models.map(([, model]) => model.redated)) as Record<string, string>,
    needsRefresh: [reply, ...models.map(([, model]) => model)].some((part) => part.needsRefresh),
  };
}
