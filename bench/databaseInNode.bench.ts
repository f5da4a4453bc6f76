// The object database beside SQLite in Node.
import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { memoryStorage } from '#platform/objectdb/memoryStorage.ts';
import type { Figure } from './Figure.ts';
import { betterSqlitePeer } from './objectdb/betterSqlitePeer.ts';
import { figuresOf } from './objectdb/figuresOf.ts';
import { measurePeers } from './objectdb/measurePeers.ts';
import { objectDatabasePeer } from './objectdb/objectDatabasePeer.ts';
import { installPeers } from './tools/installPeers.ts';

/**
 * Runs one measurement over two peers in the same process and reports four operations of it. The
 * object database works on a storage in memory, while the SQLite peer is given a temporary folder.
 */
export const name = 'Object database in Node, 10,000 tasks';

export async function run(): Promise<Figure[]> {
  installPeers();
  const folder = mkdtempSync(join(tmpdir(), 'kestova-bench-'));
  const storage = memoryStorage();
  try {
    // The callback hands out the same storage at each call, so a database that is opened again
    // meets what was stored before.
    const { week, search, rename, insert } = await measurePeers({
      Kestova: objectDatabasePeer(async () => storage),
      'better-sqlite3': betterSqlitePeer(folder),
    });
    return [
      ...figuresOf('a new week query', week, { 'better-sqlite3': 0.9 }),
      ...figuresOf('a text search', search),
      ...figuresOf('a commit with 20 live weeks', rename),
      ...figuresOf('1,000 new tasks', insert, { 'better-sqlite3': 2 }),
    ];
  } finally {
    // Also reached when a measurement throws, so that no folder stays behind.
    rmSync(folder, { recursive: true, force: true });
  }
}
