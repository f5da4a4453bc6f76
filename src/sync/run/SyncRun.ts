// What one synchronisation belongs to. Every part of it takes this value along and never asks again who is signed in: the
// account may change during any wait.
import type { ApiResult } from '#core/api/ApiResult.ts';
import type { Database } from '#platform/objectdb/Database.ts';
import type { ObjectId } from '#platform/objectdb/schema.ts';
import type { Clock } from './Clock.ts';

export interface SyncRun {
  readonly database: Database;
  /** The account that the database belongs to. */
  readonly userId: ObjectId;
  /** Speaks for this account only. */
  readonly api: { post(path: string, params: object): Promise<ApiResult> };
  readonly clock: Clock;
  readonly reports: SyncReports;
  /** Whether this account is still signed in and its database still the open one. */
  isCurrent(): boolean;
}

/** Ends a run whose account is no longer the current one. Nobody is told: nothing went wrong. */
export class RunStopped extends Error {
  override name = 'RunStopped';
}

/** Ends the wait for work that somebody else began. The caller's own changes may not be sent yet. */
export class WaitCancelled extends Error {}

/** Every wait of a run goes through here: what comes after it may only touch the database of a current account. */
export async function waitIn<T>(run: SyncRun, work: Promise<T>): Promise<T> {
  const [outcome] = await Promise.allSettled([work]);
  if (!run.isCurrent()) throw new RunStopped('The account changed during the run.');
  if (outcome.status === 'rejected') throw outcome.reason;
  return outcome.value;
}

/** By then the browser has drawn, and told the app what the user did: many records must not keep them waiting. */
export const nextTurn = (run: SyncRun): Promise<void> =>
  waitIn(run, new Promise<void>((resolve) => void run.clock.after(0, resolve)));

export type SyncOperation = 'upload' | 'download';

/**
 * Where the engine's failures go: a log on the device and reports to the server. The account travels with each entry, since
 * writing it may take longer than the account stays signed in.
 */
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
