// What this device remembers of the server besides its positions. Each fact has a row among theirs: a commit stores them together, and
// every version of the app, earlier ones too, goes on with the same.
import type { Database } from '#platform/objectdb/Database.ts';
import { getSyncState, restartDownload, turnBack, updateSyncState } from './syncStates.ts';

/** Their names never change: a device that no longer knows the server sends and reads everything anew. */
const ROWS = {
  /** The start of the server that the positions belong to, by the server's own name for it. */
  start: 'server',
  /** The start after which the server got back whatever it lacked besides records. */
  returnedAfter: 'returned',
  /** The latest of `GAINED` that the app knew when it read last. */
  readWith: 'schema',
} as const;

const recall = (database: Database, fact: keyof typeof ROWS): string | null =>
  getSyncState(database, ROWS[fact])?.lastId ?? null;

const note = (database: Database, fact: keyof typeof ROWS, value: string | null): void =>
  updateSyncState(database, ROWS[fact], { lastId: value });

export const knownStart = (database: Database): string | null => recall(database, 'start');

/**
 * From now on the device knows this start. Positions later than `since` are those of a log that is gone. Runs in the caller's write
 * transaction, as do `noteReading` and `noteReturned`.
 */
export function meetStart(database: Database, start: string, since: Date): void {
  turnBack(database, since);
  note(database, 'start', start);
}

/** In the middle of a download: what the server changes now may move from where the device has still to read to where it has read. */
export const isReading = (database: Database): boolean =>
  getSyncState(database, ROWS.start)?.syncStatus === 'reading';

export function noteReading(database: Database, hasMore: boolean): void {
  if (isReading(database) !== hasMore)
    updateSyncState(database, ROWS.start, { syncStatus: hasMore ? 'reading' : 'idle' });
}

export const hasReturned = (database: Database): boolean =>
  recall(database, 'returnedAfter') === knownStart(database);

export const noteReturned = (database: Database, start: string | null): void =>
  note(database, 'returnedAfter', start);

/** Classes with a property that earlier versions of the app have left out of what they read. Counted on with each. */
const GAINED = [{ count: 13, modelName: 'RecurringTaskV1' }];

/** Reads those classes once more. */
export function readAnewAfterUpdate(database: Database): void {
  const known = Number(recall(database, 'readWith'));
  const news = GAINED.filter(({ count }) => count > known);
  if (news.length === 0) return;
  database.write(() => {
    for (const { modelName } of news) restartDownload(database, modelName);
    note(database, 'readWith', `${news.at(-1)!.count}`);
  });
}
