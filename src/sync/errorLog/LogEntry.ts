// One failure of the sync engine, as the log files on the device keep it.
import { type BaseDeviceInfo, getBaseDeviceInfo } from '#core/api/deviceDescriptions.ts';
import type { SyncOperation } from '#sync/run/SyncRun.ts';

export interface LogEntry {
  id: string;
  /** An ISO text in UTC. */
  timestamp: string;
  /** The class, or "INTEGRATED" for a run over all of them. */
  modelName: string;
  operation: SyncOperation;
  errorMessage: string;
  details?: object;
  deviceInfo: BaseDeviceInfo;
}

export const messageOf = (error: unknown): string => (error instanceof Error ? error.message : String(error));

/** Throws while no database is open. */
export function newLogEntry(
  now: number,
  { error, ...failure }: Pick<LogEntry, 'modelName' | 'operation' | 'details'> & { error: unknown },
): LogEntry {
  const { details, ...rest } = failure;
  return {
    id: `${now}-${Math.random().toString(36).slice(2, 11)}`,
    timestamp: new Date(now).toISOString(),
    ...rest,
    errorMessage: messageOf(error),
    ...(details && { details }),
    deviceInfo: getBaseDeviceInfo(),
  };
}
