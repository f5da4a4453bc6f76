// The error log of this process.
import { systemClock } from '#sync/Clock.ts';
import { ErrorLog } from './ErrorLog.ts';

export const SyncErrorLogUtils = new ErrorLog(systemClock);
