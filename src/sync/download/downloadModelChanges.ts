// Fetches the changes of one class, page by page.
import { askServer } from '#sync/run/askServer.ts';
import { readChanges, readModelPage } from './downloadReplies.ts';
import { storeRecords } from './processDownloadedModelData.ts';
import { reportFailure } from '#sync/run/reportFailure.ts';
import { RunStopped, type SyncRun } from '#sync/run/SyncRun.ts';
import { getSyncState, type Position, positionOf, updateSyncState } from './syncStates.ts';

export async function downloadModelChanges(run: SyncRun, modelName: string): Promise<void> {
  let batchCount = 0;
  try {
    for (let position: Position | null = positionOf(run.database, modelName); position;) {
      batchCount += 1;
      position = await downloadPage(run, modelName, position);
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

/** Gives the position of the next page, null after the last one. */
async function downloadPage(run: SyncRun, modelName: string, position: Position): Promise<Position | null> {
  const answer = await askServer(run, 'sync/download', { ...position, modelName }, '下载失败');
  const { changes, lastSyncTime, lastId, hasMore } = readModelPage(answer);
  const next = { lastSyncTime: lastSyncTime ?? null, lastId: lastId ?? null };
  if (hasMore && next.lastSyncTime === position.lastSyncTime && next.lastId === position.lastId) {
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
  return hasMore ? next : null;
}

function countError({ database }: SyncRun, modelName: string): void {
  const errorCount = (getSyncState(database, modelName)?.errorCount ?? 0) + 1;
  database.write(() => updateSyncState(database, modelName, { syncStatus: 'error', errorCount }));
}
