// Opens the one SQLite file that holds all of the server's data, and brings its tables up to date.
import { DatabaseSync } from 'node:sqlite';
import { StartError } from '../StartError.ts';
import { migrations } from './migrations.ts';
import { openInFolder } from './openInFolder.ts';
import { transaction } from './transaction.ts';

export const IN_MEMORY = ':memory:';

/** Milliseconds to wait for another program that writes to the same file. */
const BUSY_TIMEOUT = 5000;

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

function open(path: string): DatabaseSync {
  const database = new DatabaseSync(path, { timeout: BUSY_TIMEOUT });
  // An answered call must outlive a power cut: the app has marked its records as stored by then.
  database.exec('PRAGMA journal_mode = WAL; PRAGMA synchronous = FULL;');
  migrate(database);
  return database;
}

export const openDatabase = (dataFolder: string): DatabaseSync =>
  dataFolder === IN_MEMORY ? open(IN_MEMORY) : openInFolder(dataFolder, 'kestova.sqlite', open);
