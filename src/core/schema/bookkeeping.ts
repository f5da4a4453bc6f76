// The properties that every synchronised class carries, and what their values mean.
import { date, dictionary, int, link, opt } from '#platform/objectdb/schema.ts';

export const bookkeeping = {
  docStatus: opt(int),
  softDeletedAt: opt(date),
  serverUpdatedAt: opt(date),
  changeTimes: dictionary<ChangeTimes>(),
  madeFrom: dictionary<MadeFrom>(),
  syncInfo: dictionary<SyncInfo>(),
};

/** Classes whose time stamps may be missing. */
export const looseStamps = { createdAt: opt(date), updatedAt: opt(date) };

/** Classes whose time stamps must be given. */
export const strictStamps = { createdAt: date, updatedAt: date };

/** The owner. Nearly every query of a user's own records filters on it. */
export const owned = { createdBy: link('User') };

/** Whether a record is there. A deleted one stays in the file, so that its deletion reaches the other devices. */
export const DOC_STATUS = {
  NORMAL: 0,
  SOFT_DELETE: 99,
  /** Wins over every other copy, everywhere. */
  HARD_DELETE: 100,
  /** Above it a record counts as deleted. */
  DELETE_THRESHOLD: 90,
} as const;

export const isDeleted = (docStatus: number | null | undefined): boolean =>
  docStatus != null && docStatus > DOC_STATUS.DELETE_THRESHOLD;

/** Every list that a screen shows goes through this filter. */
export const PRESENT = 'docStatus <= 90 OR docStatus == null';

export const SyncStatus = {
  PENDING: 0,
  SYNCED: 1,
  FAILED: 2,
  SKIPPED: 3,
} as const;
export type SyncStatus = (typeof SyncStatus)[keyof typeof SyncStatus];

/**
 * When each part of a record was last changed, in epoch milliseconds. "whole" stands for the parts that are missing; without it
 * they are as old as the record.
 */
export type ChangeTimes = Readonly<Record<string, number>>;

/**
 * The versions that went into a record's long text. A device keeps the words of some while it has something to send: of the one that it
 * began with, and of those that the server may have got.
 */
export type MadeFrom = Readonly<Record<string, string | null>>;

/** What a record knows of its own upload. */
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
