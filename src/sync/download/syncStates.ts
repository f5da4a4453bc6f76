// How far this device has downloaded: a row for each own class and one for each list. The rows never travel as records. Among them are a
// few of `knownServer.ts`.
import { SyncLogger } from '#core/diagnostics/Logger.ts';
import { SyncState } from '#core/schema/SyncState.ts';
import type { Database } from '#platform/objectdb/Database.ts';
import type { Input } from '#platform/objectdb/schema.ts';

/** A place in the server's order of changes, as the server gave it. */
export interface Position {
  lastSyncTime: string | null;
  lastId: string | null;
}

const NOWHERE: Position = { lastSyncTime: null, lastId: null };

/** A list's positions by class name, and under "__watermark" the state of the list that was downloaded to the end. */
export type ListState = Record<string, Position | string>;

export const WATERMARK = '__watermark';

export interface DownloadParams {
  single: Record<string, Position>;
  openlist: Record<string, ListState>;
  /** Absent on the first page. */
  cursor?: unknown;
  supportWatermark: true;
}

type StateFields = Partial<Omit<Input<typeof SyncState>, '_id' | 'modelName'>>;

const getSyncStateId = (modelName: string): string => `${modelName}_sync_state`;

export const getSyncState = (database: Database, modelName: string): SyncState | null =>
  database.find(SyncState, getSyncStateId(modelName));

const listStates = (database: Database): readonly SyncState[] =>
  database.objects(SyncState).filtered('listId != nil').items;

/** Runs in the caller's write transaction, as do the three below. A field without a value stays as it is. */
export function updateSyncState(database: Database, modelName: string, fields: StateFields): void {
  database.create(SyncState, { _id: getSyncStateId(modelName), modelName, ...fields }, 'modified');
}

export function updateSyncStateOpenList(database: Database, listId: string, fields: StateFields): void {
  database.create(SyncState, { _id: listId, listId, modelName: 'OpenList', ...fields }, 'modified');
}

/** The next download reads the class again from the start, in all lists too. */
export function restartDownload(database: Database, modelName: string): void {
  updateSyncState(database, modelName, NOWHERE);
  for (const row of listStates(database)) {
    const { [modelName]: _position, [WATERMARK]: _watermark, ...rest } = parseListState(row);
    row.listFilterString = JSON.stringify(rest);
  }
}

/**
 * What a later position has passed may now stand anywhere, or be missing here: the next download reads its class from the beginning.
 * Without a time, it reads everything.
 */
export function turnBack(database: Database, since = new Date(0)): void {
  for (const row of database.objects(SyncState).items) {
    if (row.lastSyncTime && row.lastSyncTime > since) Object.assign(row, NOWHERE);
  }
  const isGood = ([, position]: [string, Position | string]) =>
    typeof position === 'object' && new Date(position.lastSyncTime ?? 0) <= since;
  for (const row of listStates(database)) {
    row.listFilterString = JSON.stringify(
      Object.fromEntries(Object.entries(parseListState(row)).filter(isGood)),
    );
  }
}

export function positionOf(database: Database, modelName: string): Position {
  const row = getSyncState(database, modelName);
  return { lastSyncTime: row?.lastSyncTime?.toISOString() ?? null, lastId: row?.lastId ?? null };
}

export function prepareDownloadParams(
  database: Database,
  modelNames: readonly string[],
  cursor?: unknown,
): DownloadParams {
  return {
    single: Object.fromEntries(modelNames.map((name) => [name, positionOf(database, name)])),
    openlist: Object.fromEntries(listStates(database).map((row) => [row._id, parseListState(row)])),
    cursor,
    supportWatermark: true,
  };
}

/** A damaged text costs one list a new download; as an error it would stop them all. */
function parseListState({ _id, listFilterString }: SyncState): ListState {
  try {
    const state: unknown = JSON.parse(listFilterString || '{}');
    if (typeof state === 'object' && state !== null && !Array.isArray(state)) return state as ListState;
  } catch {
    // Told below, as is a text that holds something else.
  }
  SyncLogger.error(`【DOWNLOAD】清单 ${_id} 的同步状态无法读取，重新下载`);
  return {};
}
