// Keeps a second server out of a data folder: each would count the changes by itself, and devices would miss some of them.
import { DatabaseSync } from 'node:sqlite';
import { StartError } from '../StartError.ts';
import { IN_MEMORY } from './openDatabase.ts';
import { openInFolder } from './openInFolder.ts';

/** SQLite's code for a file that somebody else has locked. */
const BUSY = 5;

/** Gives what opens the folder again. The end of the process does so too, whatever ends it. */
export function lockFolder(dataFolder: string): () => void {
  if (dataFolder === IN_MEMORY) return () => {};
  const lock = openInFolder(dataFolder, 'server.lock', (path) => {
    const file = new DatabaseSync(path);
    try {
      file.exec('BEGIN EXCLUSIVE');
    } catch (error) {
      if ((error as { errcode?: number }).errcode !== BUSY) throw error;
      const message = `Kestova is running already with the data folder "${dataFolder}". Stop it first, or name another folder in KESTOVA_DATA.`;
      throw new StartError(message, { cause: error });
    }
    return file;
  });
  return () => lock.close();
}
