// SQLite in Node, in a file.
import { createRequire } from 'node:module';
import { join } from 'node:path';
import { PEERS } from '../tools/installPeers.ts';
import { type Peer, sumOf } from './Peer.ts';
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

interface FoundTask {
  _id: string;
  title: string;
  status: number | null;
}
interface Statement {
  all(...values: unknown[]): FoundTask[];
  run(...values: unknown[]): void;
}
interface SqliteFile {
  prepare(sql: string): Statement;
  exec(sql: string): void;
  pragma(setting: string): void;
  transaction(change: () => void): () => void;
  close(): void;
}

export function betterSqlitePeer(folder: string): Peer {
  // The driver is looked up from the folder PEERS, because createRequire resolves names from the
  // path it is given and not from this file. Such a call has no types of its own, so the cast
  // supplies the few members used here.
  const Sqlite = createRequire(join(PEERS, 'package.json'))('better-sqlite3') as new (
    path: string,
  ) => SqliteFile;
  let file: SqliteFile;
  let statements: Record<'insert' | 'rename' | 'week' | 'search', Statement>;
  let weeks: readonly Week[] = [];
  let renamed = '';

  // Works for a new file and for one that was closed: SETUP creates only what does not exist yet,
  // so rows that are there stay.
  const open = () => {
    file = new Sqlite(join(folder, 'tasks.db'));
    file.pragma('journal_mode = WAL');
    file.pragma('synchronous = NORMAL');
    file.exec(SETUP);
    // A prepared statement belongs to one connection, so each open has to prepare them again.
    statements = {
      insert: file.prepare(INSERT),
      rename: file.prepare(RENAME),
      week: file.prepare(SELECT_WEEK),
      search: file.prepare(SEARCH),
    };
  };
  // One transaction holds all rows, so a task that fails takes the others back with it. The last
  // pair of brackets runs the function that transaction() returns.
  const insert = (tasks: readonly SampleTask[]) =>
    file.transaction(() => {
      for (const task of tasks) statements.insert.run(cellsOf(task));
    })();
  const tasksOf = (week: Week) => statements.week.all(weekArguments(week));

  return {
    fill(tasks) {
      open();
      insert(tasks);
    },
    close: () => file.close(),
    open() {
      open();
      return sumOf(file.prepare(SELECT_ALL).all());
    },
    findWeek: (week) => sumOf(tasksOf(week)),
    search: (text) => sumOf(statements.search.all(searchArguments(text))),
    // Needs at least four tasks in the first week, since rename() will change the fourth.
    watch(watched) {
      weeks = watched;
      renamed = tasksOf(weeks[0]!)[3]!._id;
    },
    rename(title) {
      statements.rename.run(title, renamed);
      // SQL results do not follow changes, so every watched week is asked for again.
      for (const week of weeks) sumOf(tasksOf(week));
    },
    insert,
  };
}
