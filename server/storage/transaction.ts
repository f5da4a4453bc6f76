// All or nothing: what `work` wrote stays only when it returns.
import type { DatabaseSync } from 'node:sqlite';

/** `work` can't wait for anything, since every call shares the one connection. */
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
