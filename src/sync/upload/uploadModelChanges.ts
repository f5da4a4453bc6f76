// Sends the pending records of one class.
import * as v from 'valibot';
import { askKnownServer } from '#sync/run/askKnownServer.ts';
import { newRoom, serializeModelData, unsyncedRecords, type UploadEntry } from './collectBatchUploadData.ts';
import { type BatchReply, failedItems, redated, Refusals } from './markUploaded.ts';
import { reportFailure } from '#sync/run/reportFailure.ts';
import type { SyncedRecord } from '#sync/records/SyncedRecord.ts';
import type { SyncRun } from '#sync/run/SyncRun.ts';
import { uploadBatch } from './uploadBatch.ts';

const uploadReply = v.object({ success: v.optional(v.boolean(), false), failedItems, redated });

export async function uploadModelChanges(run: SyncRun, modelName: string): Promise<void> {
  let rest: readonly SyncedRecord[] = unsyncedRecords(run.database, modelName, run.clock.now());
  for (let batchCount = 1; rest.length > 0; batchCount += 1) {
    const portion = serializeModelData(run.database, modelName, rest, newRoom());
    const { data } = portion;
    ({ rest } = portion);
    try {
      if (data.length > 0) await uploadBatch(run, [{ modelName, data }], { send: sendBy(run), lastError });
    } catch (error) {
      await reportFailure(run, error, {
        modelName,
        operation: 'upload',
        title: `【UPLOAD】${modelName} 上传同步失败: 批次 ${batchCount}`,
        reportInfo: { type: 'upload', extraInfo: { modelName, batchCount } },
      });
      throw error;
    }
  }
}

const lastError = '服务器返回上传失败';

const sendBy =
  (run: SyncRun) =>
  async ([entry]: readonly UploadEntry[]): Promise<BatchReply | null> => {
    const { modelName, data: changes } = entry!;
    const answer = await askKnownServer(run, 'sync/upload', () => ({ changes, modelName }), '上传失败');
    const reply = v.parse(uploadReply, answer);
    // Those behind these still get their turn.
    if (!reply.success) return null;
    const refusals = new Map([[modelName, new Refusals(reply.failedItems)]]);
    return { refusals, redated: reply.redated, needsRefresh: false };
  };
