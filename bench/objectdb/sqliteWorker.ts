// SQLite runs in a worker: only there can it keep its file. Each message names an operation and its arguments.
import sqlite3InitModule from '@sqlite.org/sqlite-wasm';
import type { SampleTask, Week } from './sampleTasks.ts';
import {
  cellsOf,
  INSERT,
  RENAME,
  SEARCH,
  searchArguments,
  SELECT_ALL,
  SELECT_WEEK,
  SETUP,
  weekArguments,
} from './sqlTasks.ts';

const sqlite3 = await sqlite3InitModule();
const files = await sqlite3.installOpfsSAHPoolVfs({});
/**
 * Set by open(), which has to be the first operation, as all others use it.
 */
let database: InstanceType<typeof files.OpfsSAHPoolDb>;

/**
 * Gives rows as objects with the column names as keys, so the page can read title and status.
 */
const select = (sql: string, bind: unknown[] = []) =>
  database.exec(sql, { bind, rowMode: 'object', returnValue: 'resultRows' });

const operations = {
  open() {
    database = new files.OpfsSAHPoolDb('/tasks.db');
    database.exec(SETUP);
  },
  close: () => database.close(),
  insert(tasks: readonly SampleTask[]) {
    // All rows go into one transaction and share one statement, which is reset after each row so
    // that it can take the next.
    database.transaction(() => {
      const statement = database.prepare(INSERT);
      for (const task of tasks) statement.bind(cellsOf(task)).stepReset();
      // Statements hold memory inside SQLite that garbage collection does not free.
      statement.finalize();
    });
  },
  selectAll: () => select(SELECT_ALL),
  selectWeek: (week: Week) => select(SELECT_WEEK, weekArguments(week)),
  search: (text: string) => select(SEARCH, searchArguments(text)),
  renameAndSelect(id: string, title: string, weeks: readonly Week[]) {
    database.exec(RENAME, { bind: [title, id] });
    return weeks.map((week) => select(SELECT_WEEK, weekArguments(week)));
  },
};
export type Operations = typeof operations;

addEventListener('message', ({ data: [name, args] }: MessageEvent<[keyof Operations, unknown[]]>) => {
  const operation = operations[name] as (...args: unknown[]) => unknown;
  // Operations without a result post undefined, and they must, because the page waits for one
  // message per call.
  postMessage(operation(...args));
});
// Sent last, when SQLite is loaded and the listener is in place.
postMessage('ready');
