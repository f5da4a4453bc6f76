// `npm run check-backup -- FOLDER`: reads a copy of the data folder from end to end, and says whether it is whole.
import { existsSync } from 'node:fs';
import { join } from 'node:path';
import { DatabaseSync } from 'node:sqlite';
import { pathToFileURL } from 'node:url';
import { isDamaged, runProgram, StartError } from './StartError.ts';
import { openInFolder } from './storage/dataFolder.ts';
import { FILE, versionOf } from './storage/openDatabase.ts';

/** A backup may lie where nobody can write, and SQLite would make files beside it unless told that it never changes. */
function openCopy(path: string): DatabaseSync {
  const address = pathToFileURL(path);
  // What a server that was killed had written last is still in a file of its own.
  if (!existsSync(`${path}-wal`)) address.searchParams.set('immutable', '1');
  return new DatabaseSync(address, { readOnly: true });
}

function isWhole(path: string): boolean {
  const database = openCopy(path);
  try {
    const [first] = database.prepare('PRAGMA integrity_check(1)').all();
    // An empty file is a sound database, too.
    return first!.integrity_check === 'ok' && versionOf(database) > 0;
  } catch (error) {
    if (isDamaged(error)) return false;
    throw error;
  } finally {
    database.close();
  }
}

await runProgram(() => {
  const folder = process.argv[2] ?? '';
  if (!existsSync(join(folder, FILE))) throw new StartError(`There is no backup in "${folder}".`);
  if (!openInFolder(folder, FILE, isWhole))
    throw new StartError('This backup is damaged: keep an older one.');
  console.log('This backup is whole.');
});
