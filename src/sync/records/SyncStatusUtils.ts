// A record's own sync state: whether it still has to go to the server, and when a refused one may try again.
import { type SyncInfo, SyncStatus } from '#core/schema/bookkeeping.ts';

const MINUTE = 60_000;
const HOUR = 60 * MINUTE;

/** The wait after so many refusals in a row; the last one holds for all that follow. */
const RETRY_INTERVALS = [
  0,
  MINUTE,
  5 * MINUTE,
  30 * MINUTE,
  HOUR,
  2 * HOUR,
  4 * HOUR,
  12 * HOUR,
  24 * HOUR,
] as const;

const getRetryInterval = (failureCount: number): number =>
  RETRY_INTERVALS[failureCount] ?? RETRY_INTERVALS[8];

/** The states are always written whole. All times are epoch milliseconds. */
export const SyncStatusUtils = {
  shouldRetryUpload(syncInfo: SyncInfo, now: number): boolean {
    if (Object.keys(syncInfo).length === 0 || syncInfo.status === SyncStatus.PENDING) return true;
    const wait = (syncInfo.retryTime ?? 0) - now;
    // A longer wait was begun before the clock was set back.
    return (
      syncInfo.status === SyncStatus.FAILED &&
      (wait <= 0 || wait > getRetryInterval(syncInfo.failureCount ?? 0))
    );
  },

  createSuccessStatus: (): SyncInfo => ({ status: SyncStatus.SYNCED, failureCount: 0, retryTime: null }),

  createFailedStatus(previous: SyncInfo, lastError: string, now: number): SyncInfo {
    const failureCount = (previous.failureCount ?? 0) + 1;
    const retryTime = now + getRetryInterval(failureCount);
    return { status: SyncStatus.FAILED, failureCount, retryTime, lastError };
  },
};
