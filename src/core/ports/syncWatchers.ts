// What follows the open database: the watcher that uploads changes, and the clean-up of shared lists that were left.
import type { Database } from '#platform/objectdb/Database.ts';
import { port } from '#platform/port.ts';

export interface ChangeWatcherConfig {
  enabled: boolean;
  /** Milliseconds. */
  debounceDelay: number;
  initializationDelay: number;
}

export const syncWatchers = port<{
  updateAutoUpload(config: Partial<ChangeWatcherConfig>): void;
  reinitializeListCleanup(realm: Database): void;
}>('syncWatchers');
