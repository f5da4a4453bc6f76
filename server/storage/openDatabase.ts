// Opens the one SQLite file that holds all of the server's data, and brings its tables up to date.
import { mkdirSync } from 'node:fs';
import { join } from 'node:path';
import { DatabaseSync } from 'node:sqlite';
import { StartError } from '../StartError.ts';
import { migrations } from './migrations.ts';
import { transaction } from './transaction.ts';

export const IN_MEMORY = ':memory:';

/** Milliseconds to wait for another program that writes to the same file. */
const BUSY_TIMEOUT = 5000;

function openFile(dataFolder: string): DatabaseSync {
  if (dataFolder === IN_MEMORY) return new DatabaseSync(IN_MEMORY);
  try {
    // For the owner's eyes only: it holds everybody's records.
    mkdirSync(dataFolder, { recursive: true, mode: 0o700 });
    const database = new DatabaseSync(join(dataFolder, 'kestova.sqlite'), { timeout: BUSY_TIMEOUT });
    // An answered call must outlive a power cut: the app has marked its records as stored by then.
    database.exec('PRAGMA journal_mode = WAL; PRAGMA synchronous = FULL;');
    return database;
  } catch (error) {
    const reason = error instanceof Error ? error.message : String(error);
    throw new StartError(
      `The data folder "${dataFolder}" cannot be used (${reason}). KESTOVA_DATA names another one.`,
      { cause: error },
    );
  }
}

function migrate(database: DatabaseSync): void {
  transaction(database, () => {
    const { user_version: done } = database.prepare('PRAGMA user_version').get() as { user_version: number };
    if (done > migrations.length) {
      throw new StartError(
        'The data folder was written by a newer version of Kestova. Update this one first.',
      );
    }
    for (const step of migrations.slice(done)) database.exec(step);
    database.exec(`PRAGMA user_version = ${migrations.length}`);
  });
}

export function openDatabase(dataFolder: string): DatabaseSync {
  const database = openFile(dataFolder);
  migrate(database);
  return database;
}
