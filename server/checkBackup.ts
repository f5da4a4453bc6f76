// `npm run check-backup -- FOLDER`: reads a copy of the data folder from end to end, and says whether it is whole.
import { existsSync } from 'node:fs';
import { join } from 'node:path';
import { DatabaseSync } from 'node:sqlite';
import { isDamaged, runProgram, StartError } from './StartError.ts';
import { openInFolder } from './storage/dataFolder.ts';
import { FILE } from './storage/openDatabase.ts';

function isWhole(path: string): boolean {
  const database = new DatabaseSync(path);
  try {
    const [first] = database.prepare('PRAGMA integrity_check(1)').all();
    return first!.integrity_check === 'ok';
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
