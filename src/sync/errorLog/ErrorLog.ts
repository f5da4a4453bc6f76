// Keeps the sync engine's failures in files on the device, uploads these, and reports the failures to the server at once. Network
// errors are left out everywhere.
import { API_PATHS } from '#core/api/apiPaths.ts';
import { getBaseDeviceInfo } from '#core/api/deviceDescriptions.ts';
import { SyncLogger } from '#core/diagnostics/Logger.ts';
import { session } from '#core/ports.ts';
import { device } from '#platform/device/device.ts';
import { takeTurns } from '#platform/takeTurns.ts';
import { type Clock, systemClock } from '#sync/run/Clock.ts';
import type { SyncOperation, SyncReports } from '#sync/run/SyncRun.ts';
import type { SyncRun } from '#sync/run/SyncRun.ts';
import { OssUtils } from '#sync/storage/OssUtils.ts';
import { type LogEntry, messageOf, newLogEntry } from './LogEntry.ts';
import { type LogFile, LogFolder } from './LogFolder.ts';

interface UploadOutcome {
  success: boolean;
  /** File names, as in the two below. */
  uploaded: string[];
  skipped: string[];
  /** Or why the files can't be listed. */
  failed: string[];
}

/** Milliseconds in which further entries join the same write. */
const WRITE_DELAY = 2000;

const isNetworkError = (error: unknown): boolean =>
  (error as { isNetworkError?: unknown } | null | undefined)?.isNetworkError === true;

export class ErrorLog implements SyncReports {
  readonly #clock: Clock;
  /** Each with the user whose sync failed: by the time of the write, another may be signed in. */
  #unwritten: { userId: string; entry: LogEntry }[] = [];
  #isWriteDue = false;
  readonly #inTurn = takeTurns();

  constructor(clock: Clock) {
    this.#clock = clock;
  }

  async logSyncError(
    { userId }: SyncRun,
    modelName: string,
    operation: SyncOperation,
    error: unknown,
    details?: object,
  ): Promise<void> {
    if (isNetworkError(error)) return;
    try {
      const failure = { modelName, operation, error, ...(details && { details }) };
      this.#unwritten.push({ userId, entry: newLogEntry(this.#clock.now(), failure) });
      this.#planWrite();
    } catch (fault) {
      SyncLogger.error('【SYNC_LOG】记录同步错误失败:', fault);
    }
  }

  reportErrorToServer(run: SyncRun, error: unknown, reportInfo: object): Promise<void> {
    return report(run, API_PATHS.SYNC_REPORT_ERROR, error, { reportInfo });
  }

  reportMigrationErrorToServer(run: SyncRun, error: unknown, details: object): Promise<void> {
    const errorStack = error instanceof Error ? error.stack : undefined;
    return report(run, API_PATHS.MIGRATION_REPORT_ERROR, error, { errorStack, details });
  }

  /** Of the signed-in user. Never rejects. */
  async getAllLogFilesWithContent(): Promise<LogFile[]> {
    try {
      return await new LogFolder(session.getUid()).list();
    } catch (error) {
      SyncLogger.error('【SYNC_LOG】日志目录无法读取:', error);
      return [];
    }
  }

  /** Gives the file's address, or an empty text after a failure. The log is that of `userId`, whoever is signed in by now. */
  async uploadLogFile(filePath: string, fileName: string, userId = session.getUid()): Promise<string> {
    const sent = await device.files.readText(filePath);
    const uploadUrl = await OssUtils.uploadSyncErrorLogs(userId, fileName, filePath);
    if (!uploadUrl) return '';
    await this.#inTurn(async () => {
      // Entries that came meanwhile still wait for the next upload.
      if ((await device.files.readText(filePath)) !== sent) return;
      const uploadTime = new Date(this.#clock.now()).toISOString();
      await new LogFolder(userId).markUploaded(fileName, { uploadTime, uploadUrl });
    });
    return uploadUrl;
  }

  /** One after another. Never rejects. */
  async uploadAllUnuploadedFiles(): Promise<UploadOutcome> {
    const userId = session.getUid();
    const outcome: UploadOutcome = { success: true, uploaded: [], skipped: [], failed: [] };
    try {
      for (const { fileName, filePath, isUploaded } of await new LogFolder(userId).list()) {
        if (isUploaded) {
          outcome.skipped.push(fileName);
          continue;
        }
        const address = await this.uploadLogFile(filePath, fileName, userId).catch(() => '');
        (address ? outcome.uploaded : outcome.failed).push(fileName);
      }
    } catch (error) {
      outcome.failed.push(messageOf(error));
    }
    outcome.success = outcome.failed.length === 0;
    return outcome;
  }

  #planWrite(): void {
    if (this.#isWriteDue) return;
    this.#isWriteDue = true;
    this.#clock.after(WRITE_DELAY, () => void this.#inTurn(() => this.#write()));
  }

  async #write(): Promise<void> {
    const taken = this.#unwritten;
    this.#unwritten = [];
    const now = new Date(this.#clock.now());
    for (const [userId, entries] of Map.groupBy(taken, ({ userId }) => userId)) {
      const folder = new LogFolder(userId);
      try {
        await folder.add(
          entries.map(({ entry }) => entry),
          now,
        );
        await folder.removeOld(now);
      } catch (error) {
        SyncLogger.error('【SYNC_LOG】写入同步错误日志失败:', error);
        this.#unwritten = [...entries, ...this.#unwritten];
      }
    }
    this.#isWriteDue = false;
    if (this.#unwritten.length > 0) this.#planWrite();
  }
}

async function report({ api }: SyncRun, path: string, error: unknown, more: object): Promise<void> {
  if (isNetworkError(error)) return;
  try {
    const body = { errorMsg: messageOf(error), ...more, deviceInfo: getBaseDeviceInfo() };
    const { success, errMsg } = await api.post(path, body);
    if (!success) SyncLogger.warn('【SYNC_LOG】上报同步错误失败:', errMsg);
  } catch (fault) {
    SyncLogger.warn('【SYNC_LOG】上报同步错误失败:', fault);
  }
}

/** The one of this process. */
export const SyncErrorLogUtils = new ErrorLog(systemClock);
