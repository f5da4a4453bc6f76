// Stores one page of a download.
import { deepEqual } from '#platform/objectdb/deepEqual.ts';
import { type ListEntry, type ModelEntry, type PageData, readChanges } from './downloadReplies.ts';
import { noteReading } from './knownServer.ts';
import { storeRecords } from './processDownloadedModelData.ts';
import type { SyncRun } from '#sync/run/SyncRun.ts';
import {
  type DownloadParams,
  type ListState,
  prepareDownloadParams,
  updateSyncState,
  updateSyncStateOpenList,
  WATERMARK,
} from './syncStates.ts';
import type { WireRecord } from '#sync/records/serializeBySchema.ts';

/** One bad record leaves nothing of the page behind. `sent` is what the page answers. Gives the number of records received. */
export async function applyPage(
  run: SyncRun,
  { single, openlist }: PageData,
  sent: DownloadParams,
  hasMore: boolean,
): Promise<number> {
  const { database, clock } = run;
  const entries = [...single, ...Object.values(openlist).flatMap(({ models }) => models)];
  const records = new Map<ModelEntry, WireRecord[]>();
  for (const entry of entries) records.set(entry, await readChanges(run, entry));

  const done = { syncStatus: 'idle', lastSuccessfulSync: new Date(clock.now()) };
  database.write(() => {
    noteReading(database, hasMore);
    for (const entry of entries) storeRecords(database, entry.modelName, records.get(entry)!);
    // An upload may have asked meanwhile to read a class anew: the page must not take that back.
    const present = prepareDownloadParams(database, Object.keys(sent.single));
    const isAsSent = (part: 'single' | 'openlist', name: string) =>
      deepEqual(present[part][name], sent[part][name]);
    for (const { modelName, lastSyncTime, lastId } of single) {
      if (!isAsSent('single', modelName)) continue;
      const position = { lastSyncTime: lastSyncTime ?? undefined, lastId: lastId ?? undefined };
      updateSyncState(database, modelName, { ...position, ...done });
    }
    for (const [listId, list] of Object.entries(openlist)) {
      if (!isAsSent('openlist', listId)) continue;
      const listFilterString = JSON.stringify(nextState(list, sent.openlist[listId]));
      updateSyncStateOpenList(database, listId, { listFilterString, ...done });
    }
  });
  return entries.reduce((count, { changes }) => count + changes.length, 0);
}

function nextState({ models, contentUpdatedAt }: ListEntry, sent: ListState = {}): ListState {
  const state = { ...sent };
  for (const { modelName, lastSyncTime, lastId } of models) {
    state[modelName] = { lastSyncTime: lastSyncTime ?? null, lastId: lastId ?? null };
  }
  // The server skips a list whose mark is up to date: it may only move once everything is here.
  if (contentUpdatedAt && !models.some(({ hasMore }) => hasMore)) state[WATERMARK] = contentUpdatedAt;
  return state;
}
