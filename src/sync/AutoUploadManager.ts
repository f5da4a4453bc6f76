// Sends local changes to the server without the user asking, a while after the last one.
import { SyncLogger } from '#core/diagnostics/Logger.ts';
import type { ChangeWatcherConfig } from '#core/ports.ts';
import { SharedCommon } from '#core/records/SharedCommon.ts';
import { UPLOAD_MODEL_LIST } from '#core/schema/UPLOAD_MODEL_LIST.ts';
import type { Database } from '#platform/objectdb/Database.ts';
import type { Changes } from '#platform/objectdb/Results.ts';
import { type Clock, systemClock } from './Clock.ts';
import { countAllUnsyncedData } from './collectBatchUploadData.ts';
import { findModel, type SyncedRecord } from './SyncedRecord.ts';
import { SyncManager } from './SyncManager.ts';
import { RunStopped } from './SyncRun.ts';
import { SyncStatusUtils } from './SyncStatusUtils.ts';

/** Milliseconds from the last change to its upload. */
const UPLOAD_DELAY = 8000;
/** Milliseconds at the start of the process in which changes are ignored: the first sync sends them anyway. */
const QUIET_START = 1000;

export class AutoUploadManager {
  static #instance: AutoUploadManager | null = null;

  readonly #manager: SyncManager;
  readonly #clock: Clock;
  #isInitializing = true;
  #subscriptions: (() => void)[] = [];
  #cancelUpload: (() => void) | undefined;

  constructor(manager: SyncManager, clock: Clock) {
    this.#manager = manager;
    this.#clock = clock;
    clock.after(QUIET_START, () => (this.#isInitializing = false));
  }

  static getInstance(): AutoUploadManager {
    return (AutoUploadManager.#instance ??= new AutoUploadManager(SyncManager.getInstance(), systemClock));
  }

  /** Turns to the database that is open now. The delays are fixed; only `enabled` counts. */
  updateConfig({ enabled = true }: Partial<ChangeWatcherConfig>): void {
    this.stop();
    if (enabled && SharedCommon.realm) this.watch(SharedCommon.realm);
  }

  watch(database: Database): void {
    this.stop();
    this.#subscriptions = UPLOAD_MODEL_LIST.map((modelName) =>
      database
        .objects(findModel(database, modelName)!)
        .subscribe((changes: Changes<SyncedRecord>) => this.#onChange(database, changes)),
    );
  }

  /** An upload that was due soon is dropped: the next sync sends its records. */
  stop(): void {
    this.#cancelUpload?.();
    for (const end of this.#subscriptions) end();
    this.#subscriptions = [];
  }

  /** During a full sync the user's own changes wait too, for the next change or sync. */
  #onChange(
    database: Database,
    { items, insertions, newModifications, deletions }: Changes<SyncedRecord>,
  ): void {
    if (this.#isInitializing || this.#manager.syncInProgress) return;
    const now = this.#clock.now();
    const isUnsynced = (place: number) => SyncStatusUtils.shouldRetryUpload(items[place]!.syncInfo, now);
    const leavesWork =
      insertions.some(isUnsynced) ||
      newModifications.some(isUnsynced) ||
      (deletions.length > 0 && countAllUnsyncedData(database, UPLOAD_MODEL_LIST, now) > 0);
    if (!leavesWork) return;
    this.#cancelUpload?.();
    this.#cancelUpload = this.#clock.after(UPLOAD_DELAY, () => void this.#upload());
  }

  async #upload(): Promise<void> {
    try {
      await this.#manager.syncUploadWithRefreshInfo();
    } catch (error) {
      if (!(error instanceof RunStopped)) SyncLogger.warn('【AUTO_UPLOAD】自动上传失败:', error);
    }
  }
}
