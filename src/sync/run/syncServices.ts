// What sync needs of the rest of the app; the shell fills it at start.
import { port } from '#platform/port.ts';
import type { SyncReports, SyncRun } from './SyncRun.ts';

/** A step after a full sync. One that fails keeps neither the others nor the sync from their end. */
export type PostSyncStep = (run: SyncRun) => Promise<void>;

export const syncServices = port<{
  /**
   * In this order after each full sync: notifications of tasks that are gone, days of series that were changed elsewhere,
   * reminders of the next 30 days, official themes, what the server has lost. The data migrations follow by themselves.
   */
  postSyncSteps: readonly PostSyncStep[];
  reports: SyncReports;
  /** Carries the calls to the server. */
  transport: (address: string, request: RequestInit) => Promise<Response>;
}>('syncServices');
