// The one place through which every synchronisation passes: it lets one upload and one download run at a time, and orders
// the steps of a full sync.
import { SyncLogger } from '#core/diagnostics/Logger.ts';
import { downloadIntegratedData } from './download/downloadIntegratedData.ts';
import { downloadModelChanges } from './download/downloadModelChanges.ts';
import type { DownloadProgress } from './download/downloadReplies.ts';
import { settleStrays } from './OpenListCleanupManager.ts';
import { JoinableRun } from './run/JoinableRun.ts';
import { runFieldSupplement } from './migrations/runFieldSupplement.ts';
import { startCurrentRun } from './run/startCurrentRun.ts';
import { RunStopped, type SyncRun, WaitCancelled, waitIn } from './run/SyncRun.ts';
import { type PostSyncStep, syncServices } from './run/syncServices.ts';
import {
  type UploadProgress,
  type UploadResult,
  uploadIntegratedData,
} from './upload/uploadIntegratedData.ts';
import { uploadModelChanges } from './upload/uploadModelChanges.ts';

interface FullSyncOptions {
  uploadProgressCallback?: (progress: UploadProgress) => void;
  downloadProgressCallback?: (progress: DownloadProgress) => void;
  /** Called with the run that has completed, while its account is still the current one. */
  onCompleted?: (run: SyncRun) => void;
}

interface FullSync {
  run: SyncRun;
  /** Resolves when it is over, whatever came of it, or was let go. */
  end: Promise<void>;
  hasEnded: () => void;
}

interface SyncManagerParts {
  /** Binds a run to the account of this moment. Throws when there is none. */
  startRun: () => SyncRun;
  /** They come before the data migrations. */
  postSyncSteps: () => readonly PostSyncStep[];
}

export class SyncManager {
  static #instance: SyncManager | null = null;

  readonly #parts: SyncManagerParts;
  readonly #upload = new JoinableRun<UploadResult, UploadProgress>(uploadIntegratedData);
  readonly #download = new JoinableRun<void, DownloadProgress>(downloadIntegratedData);
  #fullSync: FullSync | null = null;
  /** Hears of every full sync that has ended: why it failed, or null. */
  onFullSyncEnd: (failure: unknown) => void = () => {};

  constructor(parts: SyncManagerParts) {
    this.#parts = parts;
  }

  /** The one of this process. */
  static getInstance(): SyncManager {
    return (SyncManager.#instance ??= new SyncManager({
      startRun: startCurrentRun,
      postSyncSteps: () => syncServices.postSyncSteps,
    }));
  }

  /** Whether a full sync of the present account runs. */
  get syncInProgress(): boolean {
    return this.presentFullSync !== null;
  }

  /** Resolves when the full sync in progress is over; null while none of the present account runs. */
  get presentFullSync(): Promise<void> | null {
    return this.#fullSync?.run.isCurrent() ? this.#fullSync.end : null;
  }

  getSyncStatus() {
    return {
      syncInProgress: this.syncInProgress,
      uploadInProgress: this.#upload.isRunning,
      downloadInProgress: this.#download.isRunning,
      uploadQueueLength: this.#upload.waiterCount,
      downloadQueueLength: this.#download.waiterCount,
    };
  }

  /** Does nothing, and calls nobody back, while another full sync runs. */
  async syncAll(options: FullSyncOptions = {}): Promise<void> {
    if (this.syncInProgress) {
      SyncLogger.warn('【SYNC】同步已在进行中，忽略本次请求');
      return;
    }
    const run = this.#parts.startRun();
    const { promise: end, resolve: hasEnded } = Promise.withResolvers<void>();
    const fullSync = { run, end, hasEnded };
    this.#fullSync = fullSync;
    try {
      await waitIn(run, this.#upload.start(run, options.uploadProgressCallback));
      await waitIn(run, this.#download.start(run, options.downloadProgressCallback));
      await this.#postSyncCleanup(run);
      options.onCompleted?.(run);
      this.onFullSyncEnd(null);
    } catch (error) {
      this.onFullSyncEnd(error);
      throw error;
    } finally {
      if (this.#fullSync === fullSync) this.#fullSync = null;
      hasEnded();
    }
  }

  /** Uploads, and downloads when the server holds something newer. */
  syncUploadWithRefreshInfo(onProgress?: (progress: UploadProgress) => void): Promise<UploadResult> {
    return this.#logged('上传并刷新', async (run) => {
      const result = await waitIn(run, this.#upload.start(run, onProgress));
      if (result.needsRefresh) await this.#download.start(run);
      return result;
    });
  }

  /** The same for all that is written by now: an upload in progress may have passed the latest changes. */
  uploadEverything(): Promise<void> {
    return this.#logged('上传全部更改', async (run) => {
      if (this.#upload.isRunning) await waitIn(run, this.#upload.start(run));
      const { needsRefresh } = await waitIn(run, this.#upload.start(run));
      if (needsRefresh) await this.#download.start(run);
    });
  }

  syncDownloadModels(onProgress?: (progress: DownloadProgress) => void): Promise<void> {
    return this.#logged('下载模型数据', async (run) => {
      await this.#download.start(run, onProgress);
    });
  }

  /** Uploads and downloads one class, whatever else runs. */
  syncModel(modelName: string): Promise<void> {
    return this.#logged(`同步 ${modelName} `, (run) => syncModel(run, modelName));
  }

  /** What the start of the app needs first. */
  syncInitData(): Promise<void> {
    return this.#logged('同步初始化数据', async (run) => {
      await syncModel(run, 'User');
      await syncModel(run, 'Preference');
    });
  }

  /** Everybody who waits fails. What runs goes on to its end, but no longer stands in anybody's way. */
  forceStopSync(): void {
    SyncLogger.warn('【SYNC】强制停止同步');
    this.resetSyncManager();
  }

  resetSyncManager(): void {
    const reason = new WaitCancelled('同步管理器重置，操作被取消');
    this.#fullSync?.hasEnded();
    this.#fullSync = null;
    this.#upload.release(reason);
    this.#download.release(reason);
  }

  async #postSyncCleanup(run: SyncRun): Promise<void> {
    const steps: PostSyncStep[] = [
      ...this.#parts.postSyncSteps(),
      async () => settleStrays(run),
      () => runFieldSupplement(run, () => this.syncUploadWithRefreshInfo()),
    ];
    for (const step of steps) {
      try {
        await waitIn(run, step(run));
      } catch (error) {
        if (error instanceof RunStopped) throw error;
        SyncLogger.error('【SYNC】后续清理失败:', error);
      }
    }
  }

  async #logged<T>(label: string, work: (run: SyncRun) => Promise<T>): Promise<T> {
    try {
      return await work(this.#parts.startRun());
    } catch (error) {
      if (!(error instanceof RunStopped)) SyncLogger.error(`【SYNC】${label}失败:`, error);
      throw error;
    }
  }
}

async function syncModel(run: SyncRun, modelName: string): Promise<void> {
  await waitIn(run, uploadModelChanges(run, modelName));
  await downloadModelChanges(run, modelName);
}
