// What the user should hear about the safety of their data.
import { port } from '#platform/port.ts';
import type { Database } from './Database.ts';

interface DatabaseNotices {
  /** The disk is full or storage fails otherwise: changes are kept in memory only, and saving is tried again. */
  saveFailed(error: unknown): void;
  /** Everything that could not be saved now is. */
  saveRecovered(): void;
  /** A part of the data was damaged. Called once, with the open database; what is written here must bring that part back. */
  partlyLost(database: Database): void;
  /** The browser may delete the data when space runs short. */
  storageMayBeCleared(): void;
  /** Another window took over the database, which is closed here. */
  takenOver(path: string): void;
}

export const databaseNotices = port<DatabaseNotices>('databaseNotices');
