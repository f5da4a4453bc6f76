// Opens a file of the data folder, which is made when it is missing.
import { mkdirSync } from 'node:fs';
import { join } from 'node:path';
import { isDiskFull, StartError } from '../StartError.ts';

export function openInFolder<T>(dataFolder: string, name: string, open: (path: string) => T): T {
  try {
    // For the owner's eyes only: it holds everybody's records.
    mkdirSync(dataFolder, { recursive: true, mode: 0o700 });
    return open(join(dataFolder, name));
  } catch (error) {
    if (error instanceof StartError || isDiskFull(error)) throw error;
    const reason = error instanceof Error ? error.message : String(error);
    throw new StartError(
      `The data folder "${dataFolder}" cannot be used (${reason}). KESTOVA_DATA names another one.`,
      { cause: error },
    );
  }
}
