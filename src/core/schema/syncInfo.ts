// What a record knows of its own upload.

export const SyncStatus = {
  PENDING: 0,
  SYNCED: 1,
  FAILED: 2,
  SKIPPED: 3,
} as const;
export type SyncStatus = (typeof SyncStatus)[keyof typeof SyncStatus];

export interface SyncInfo {
  status?: number;
  failureCount?: number;
  /** Epoch milliseconds from which a failed upload may be tried again. */
  retryTime?: number | null;
  lastError?: string;
}

/** A new object each time: the record that gets it keeps it. */
export const pendingSyncInfo = (): SyncInfo => ({
  status: SyncStatus.PENDING,
  failureCount: 0,
  retryTime: null,
});
