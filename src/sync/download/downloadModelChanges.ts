// Fetches the changes of one class, page by page.
import { askKnownServer } from '#sync/run/askKnownServer.ts';
import { readChanges, readModelPage } from './downloadReplies.ts';
import { storeRecords } from './processDownloadedModelData.ts';
import { reportFailure } from '#sync/run/reportFailure.ts';
import { RunStopped, type SyncRun } from '#sync/run/SyncRun.ts';
import { getSyncState, type Position, positionOf, updateSyncState } from './syncStates.ts';

export async function downloadModelChanges(run: SyncRun, modelName: string): Promise<void> {
  let batchCount = 0;
  try {
    for (let hasMore = true; hasMore;) {
      batchCount += 1;
      hasMore = await downloadPage(run, modelName);
    }
  } catch (error) {
    if (!(error instanceof RunStopped)) countError(run, modelName);
    await reportFailure(run, error, {
      modelName,
      operation: 'download',
      title: `【DOWNLOAD】${modelName} 下载同步失败: 批次 ${batchCount}`,
      reportInfo: { type: 'download', extraInfo: { modelName, batchCount } },
    });
    throw error;
  }
}

/** Whether another page follows. */
async function downloadPage(run: SyncRun, modelName: string): Promise<boolean> {
  let position: Position;
  const ask = () => {
    position = positionOf(run.database, modelName);
    return { ...position, modelName };
  };
  const answer = await askKnownServer(run, 'sync/download', ask, '下载失败');
  const { changes, lastSyncTime, lastId, hasMore } = readModelPage(answer);
  if (hasMore && (lastSyncTime ?? null) === position!.lastSyncTime && (lastId ?? null) === position!.lastId) {
    throw new Error('下载没有进展，已停止');
  }
  const records = await readChanges(run, { modelName, changes });
  run.database.write(() => {
    storeRecords(run.database, modelName, records);
    updateSyncState(run.database, modelName, {
      lastSyncTime: lastSyncTime ?? undefined,
      lastId,
      syncStatus: 'idle',
      lastSuccessfulSync: new Date(run.clock.now()),
    });
  });
  return hasMore;
}

function countError({ database }: SyncRun, modelName: string): void {
  const errorCount = (getSyncState(database, modelName)?.errorCount ?? 0) + 1;
  database.write(() => updateSyncState(database, modelName, { syncStatus: 'error', errorCount }));
}
