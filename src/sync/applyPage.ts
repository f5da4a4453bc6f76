// Stores one page of a download.
import type { Database } from '#platform/objectdb/Database.ts';
import type { ListEntry, PageData } from './downloadReplies.ts';
import { processDownloadedModelData } from './processDownloadedModelData.ts';
import type { SyncRun } from './SyncRun.ts';
import { type ListState, updateSyncState, updateSyncStateOpenList, WATERMARK } from './syncStates.ts';

/** `sentStates` are the lists' states that the page answers. Gives the number of records received. */
export function applyPage(
  { database, clock }: SyncRun,
  { single, openlist }: PageData,
  sentStates: Readonly<Record<string, ListState>>,
): number {
  const done = () => ({ syncStatus: 'idle', lastSuccessfulSync: new Date(clock.now()) });
  let received = 0;
  database.write(() => {
    for (const { modelName, changes, lastSyncTime, lastId } of single) {
      processDownloadedModelData(database, modelName, changes);
      received += changes.length;
      updateSyncState(database, modelName, {
        lastSyncTime: lastSyncTime ?? undefined,
        lastId: lastId ?? undefined,
        ...done(),
      });
    }
    for (const [listId, list] of Object.entries(openlist)) {
      const state = applyList(database, list, sentStates[listId] ?? {});
      received += list.models.reduce((count, { changes }) => count + changes.length, 0);
      updateSyncStateOpenList(database, listId, { listFilterString: JSON.stringify(state), ...done() });
    }
  });
  return received;
}

function applyList(database: Database, { models, contentUpdatedAt }: ListEntry, sent: ListState): ListState {
  const state = { ...sent };
  for (const { modelName, changes, lastSyncTime, lastId } of models) {
    processDownloadedModelData(database, modelName, changes);
    state[modelName] = { lastSyncTime: lastSyncTime ?? null, lastId: lastId ?? null };
  }
  // The server skips a list whose mark is up to date: it may only move once everything is here.
  if (contentUpdatedAt && !models.some(({ hasMore }) => hasMore)) state[WATERMARK] = contentUpdatedAt;
  return state;
}
