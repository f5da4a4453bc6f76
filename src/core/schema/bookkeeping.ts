// The properties that every synchronised class carries.
import { date, dictionary, int, link, opt } from '#platform/objectdb/schema.ts';
import type { SyncInfo } from './syncInfo.ts';

export const bookkeeping = {
  docStatus: opt(int),
  softDeletedAt: opt(date),
  serverUpdatedAt: opt(date),
  syncInfo: dictionary<SyncInfo>(),
};

/** Classes whose time stamps may be missing. */
export const looseStamps = { createdAt: opt(date), updatedAt: opt(date) };

/** Classes whose time stamps must be given. */
export const strictStamps = { createdAt: date, updatedAt: date };

/** The owner. Nearly every query of a user's own records filters on it. */
export const owned = { createdBy: link('User') };
