// The folder with all of the server's data: its files are opened here, for one server at a time.
import { mkdirSync, statfsSync } from 'node:fs';
import { join } from 'node:path';
import { DatabaseSync } from 'node:sqlite';
import { isDamaged, isDiskFull, StartError } from '../StartError.ts';

/** In place of a folder: nothing is kept. */
export const IN_MEMORY = ':memory:';

/** SQLite's code for a file that somebody else has locked. */
const BUSY = 5;

/** The folder is made when it is missing. */
export function openInFolder<T>(dataFolder: string, name: string, open: (path: string) => T): T {
  try {
    // For the owner's eyes only: it holds everybody's records.
    mkdirSync(dataFolder, { recursive: true, mode: 0o700 });
    return open(join(dataFolder, name));
  } catch (error) {
    if (error instanceof StartError || isDiskFull(error) || isDamaged(error)) throw error;
    const reason = error instanceof Error ? error.message : String(error);
    throw new StartError(
      `The data folder "${dataFolder}" cannot be used (${reason}). Whoever starts Kestova must own it and all that is in it, or name another one in KESTOVA_DATA.`,
      { cause: error },
    );
  }
}

/**
 * Keeps a second server out: each would count the changes by itself, and devices would miss some of them. Gives what opens
 * the folder again. The end of the process does so too, whatever ends it.
 * `patience`: milliseconds that the other one has to end, in which this process stands still.
 */
export function lockFolder(dataFolder: string, patience = 0): () => void {
  if (dataFolder === IN_MEMORY) return () => {};
  const lock = openInFolder(dataFolder, 'server.lock', (path) => {
    const file = new DatabaseSync(path, { timeout: patience });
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

/** Bytes that its disk has left. */
export function freeSpaceIn(dataFolder: string): number {
  if (dataFolder === IN_MEMORY) return Infinity;
  const { bavail, bsize } = statfsSync(dataFolder);
  return bavail * bsize;
}
