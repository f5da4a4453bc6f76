// Sends the pending records of one class.
import * as v from 'valibot';
import { askServer } from './askServer.ts';
import { serializeModelData, unsyncedRecords } from './collectBatchUploadData.ts';
import { markUploaded } from './markUploaded.ts';
import { failedItems, Refusals } from './Refusals.ts';
import { reportFailure } from './reportFailure.ts';
import { SYNC_CONSTANTS } from './SYNC_CONSTANTS.ts';
import type { SyncRun } from './SyncRun.ts';
import type { WireRecord } from './WireRecord.ts';

const uploadReply = v.object({ success: v.optional(v.boolean(), false), failedItems });

export async function uploadModelChanges(run: SyncRun, modelName: string): Promise<void> {
  const records = unsyncedRecords(run.database, modelName, run.clock.now());
  const size = SYNC_CONSTANTS.MAX_BATCH_SIZE;
  for (let start = 0; start < records.length; start += size) {
    const changes = serializeModelData(run.database, modelName, records.slice(start, start + size));
    const batchCount = start / size + 1;
    try {
      if (changes.length > 0) await uploadBatch(run, modelName, changes);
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

async function uploadBatch(run: SyncRun, modelName: string, changes: WireRecord[]): Promise<void> {
  const answer = await askServer(run, 'sync/upload', { changes, modelName }, '上传失败');
  const reply = v.parse(uploadReply, answer);
  // Nothing is known of the records then: they stay pending, and those behind them still get their turn.
  if (!reply.success) return;
  const refusals = new Map([[modelName, new Refusals(reply.failedItems)]]);
  markUploaded(run, [{ modelName, data: changes }], refusals, '服务器返回上传失败');
}
