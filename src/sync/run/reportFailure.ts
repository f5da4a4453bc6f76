// Tells the error log and the server of a failed upload or download.
import { SyncLogger } from '#core/diagnostics/Logger.ts';
import { RunStopped, type SyncOperation, type SyncRun } from './SyncRun.ts';

interface Failure {
  /** The class, or "INTEGRATED" for a run over all of them. */
  modelName: string;
  operation: SyncOperation;
  /** The line in the console. */
  title: string;
  reportInfo: object;
  details?: object;
}

export async function reportFailure(run: SyncRun, error: unknown, failure: Failure): Promise<void> {
  if (error instanceof RunStopped) return;
  const { modelName, operation, title, reportInfo, details } = failure;
  SyncLogger.error(title, error);
  void run.reports.reportErrorToServer(run, error, reportInfo);
  await run.reports.logSyncError(run, modelName, operation, error, details);
}
