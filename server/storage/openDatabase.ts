// Opens the one SQLite file that holds all of the server's data, and brings its tables up to date.
import { existsSync } from 'node:fs';
import { join } from 'node:path';
import { DatabaseSync } from 'node:sqlite';
import { StartError } from '../StartError.ts';
import { IN_MEMORY, openInFolder } from './dataFolder.ts';
import { migrations } from './migrations.ts';

export interface OpenDatabase {
  database: DatabaseSync;
  /** There was none in the folder until now. */
  isNew: boolean;
  /** By a program beside the server. */
  isJoined?: boolean;
}

export const FILE = 'kestova.sqlite';

/** Milliseconds to wait for another program that writes to the same file. */
const BUSY_TIMEOUT = 5000;

/**
 * All or nothing: what `work` wrote stays only when it returns. It can't wait for anything, since every call shares the one
 * connection.
 */
export function transaction<T>(database: DatabaseSync, work: () => T): T {
  database.exec('BEGIN IMMEDIATE');
  try {
    const result = work();
    database.exec('COMMIT');
    return result;
  } catch (error) {
    // SQLite has rolled back by itself after some faults, a full disk among them.
    if (database.isTransaction) database.exec('ROLLBACK');
    throw error;
  }
}

/** How many migrations have run; 0 for a file that was made just now. */
export const versionOf = (database: DatabaseSync): number =>
  (database.prepare('PRAGMA user_version').get() as { user_version: number }).user_version;

/** Gives the version that the file had before. */
function migrate(database: DatabaseSync): number {
  return transaction(database, () => {
    const done = versionOf(database);
    if (done > migrations.length) {
      throw new StartError(
        'The data folder was written by a newer version of Kestova. Update this one first.',
      );
    }
    for (const step of migrations.slice(done)) database.exec(step);
    database.exec(`PRAGMA user_version = ${migrations.length}`);
    return done;
  });
}

function open(path: string): OpenDatabase {
  const database = new DatabaseSync(path, { timeout: BUSY_TIMEOUT });
  // An answered call must outlive a power cut: the app has marked its records as stored by then.
  database.exec('PRAGMA journal_mode = WAL; PRAGMA synchronous = FULL;');
  return { database, isNew: migrate(database) === 0 };
}

export const openDatabase = (dataFolder: string): OpenDatabase =>
  dataFolder === IN_MEMORY ? open(IN_MEMORY) : openInFolder(dataFolder, FILE, open);

/** For a program beside the server, which may be running: it finds the tables as it knows them, or leaves them alone. */
export function joinDatabase(dataFolder: string): OpenDatabase {
  if (!existsSync(join(dataFolder, FILE))) {
    throw new StartError(`There is no data in "${dataFolder}". KESTOVA_DATA names another folder.`);
  }
  return openInFolder(dataFolder, FILE, (path) => {
    const database = new DatabaseSync(path, { timeout: BUSY_TIMEOUT });
    if (versionOf(database) === migrations.length) return { database, isNew: false, isJoined: true };
    database.close();
    throw new StartError(
      `The data in "${dataFolder}" belongs to another version of Kestova. Start the server with this version first.`,
    );
  });
}
