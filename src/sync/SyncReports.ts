// Where the engine's failures go: a log on the device and reports to the server. The account travels with each entry, since
// writing it may take longer than the account stays signed in.
import type { SyncRun } from './SyncRun.ts';

export type SyncOperation = 'upload' | 'download';

export interface SyncReports {
  /** Never rejects, as the two below. Network errors leave no entry and are not reported. */
  logSyncError(
    run: SyncRun,
    modelName: string,
    operation: SyncOperation,
    error: unknown,
    details?: object,
  ): Promise<void>;
  reportErrorToServer(run: SyncRun, error: unknown, reportInfo: object): Promise<void>;
  reportMigrationErrorToServer(run: SyncRun, error: unknown, details: object): Promise<void>;
}
