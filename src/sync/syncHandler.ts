// The entry to a full sync for screens, start-up and timers.
import { session, toast } from '#core/ports.ts';
import { SharedCommon } from '#core/shared/SharedCommon.ts';
import { type Clock, systemClock } from './run/Clock.ts';
import { startPeriodicSync } from './triggers/startPeriodicSync.ts';
import { type ResetOptions, type ResetResult, resetLocalData } from './resetLocalData.ts';
import { startCurrentRun } from './run/startCurrentRun.ts';
import { SyncManager } from './SyncManager.ts';
import { RunStopped, type SyncRun } from './run/SyncRun.ts';
import { syncSettingsStore } from './triggers/syncSettingsStore.ts';
import { syncUpgradeDialogStore, SyncUpgradeStep } from './syncUpgradeDialogStore.ts';

interface SyncOptions {
  /** Runs however short ago the last sync was, and after the present one if there is one. */
  forceSync?: boolean;
  /** No progress pill. Visitors never see it. */
  hideToast?: boolean;
  /** Nobody asked for it, and nobody has to hear that it failed. */
  hideError?: boolean;
  /** Of the progress pill. */
  title?: string;
  /** Notes when the run completed; the limit for calls that are not forced counts from there. */
  updateSyncTime?: boolean;
  /** Tells the user when the limit turned the call away. */
  showFrequencyToast?: boolean;
  onCompleted?: () => void;
  onError?: (error: unknown) => void;
}

/** Milliseconds between two syncs that are not forced. */
const SHORTEST_INTERVAL = 60_000;

interface FollowUp {
  after: Promise<void>;
  calls: SyncOptions[];
  end: Promise<void>;
}

export class SyncHandlerUtil {
  readonly #manager: () => SyncManager;
  readonly #clock: Clock;
  #followUp: FollowUp | null = null;

  constructor(manager: () => SyncManager, clock: Clock) {
    this.#manager = manager;
    this.#clock = clock;
  }

  isSyncInProgress(): boolean {
    return this.#manager().syncInProgress;
  }

  /** Resolves when the sync is over, or was not due. Never rejects. */
  async sync(options: SyncOptions = {}): Promise<void> {
    const present = this.#manager().presentFullSync;
    if (present) {
      if (options.forceSync) await this.#syncAfter(present, options);
    } else if (options.forceSync || this.#isDue()) {
      await this.#run([options]);
    } else if (options.showFrequencyToast) {
      toast.info({ text1: '同步频率过快，请稍后再试' });
    }
  }

  /** Fetches what others may have written, without a word. A running sync brings it too; without news it costs next to nothing. */
  askForNews(): void {
    if (this.isSyncInProgress()) return;
    void this.sync({ forceSync: true, hideToast: true, hideError: true, updateSyncTime: true });
  }

  /** Deletes the account's data on this device and starts the app anew, which downloads everything again. */
  resetAndSync(options: ResetOptions = {}): Promise<ResetResult> {
    return resetLocalData(startCurrentRun, options);
  }

  /** One more run serves everybody who asks during the present one, which may have passed what they changed. */
  #syncAfter(present: Promise<void>, options: SyncOptions): Promise<void> {
    if (this.#followUp?.after !== present) {
      const calls: SyncOptions[] = [];
      this.#followUp = { after: present, calls, end: this.#runWhenFree(calls) };
    }
    this.#followUp.calls.push(options);
    return this.#followUp.end;
  }

  async #runWhenFree(calls: SyncOptions[]): Promise<void> {
    const userId = session.getUid();
    for (let present; (present = this.#manager().presentFullSync);) await present;
    // What they asked for belongs to an account that may have left.
    if (session.getUid() === userId) await this.#run(calls);
  }

  #isDue(): boolean {
    syncSettingsStore.follow(session.getUid());
    const last = syncSettingsStore.lastSyncTime;
    // A time to come was noted before the clock was set back.
    return !last || Math.abs(this.#clock.now() - last.getTime()) >= SHORTEST_INTERVAL;
  }

  async #run(calls: readonly SyncOptions[]): Promise<void> {
    const visible = SharedCommon.user?.isFormal ? calls.find(({ hideToast }) => !hideToast) : undefined;
    const pill = visible && syncUpgradeDialogStore;
    pill?.show(visible?.title);
    try {
      await this.#manager().syncAll({
        uploadProgressCallback: ({ tableProgress }) => {
          // An upload may report its end twice, and the second time would fill the half of the download.
          if (pill?.currentStep === SyncUpgradeStep.UPLOADING_DATA) pill.updateProgress(tableProgress * 100);
        },
        downloadProgressCallback: ({ tableProgress }) =>
          pill?.updateProgress(tableProgress * 100, SyncUpgradeStep.DOWNLOADING_DATA),
        onCompleted: (run) => {
          pill?.complete();
          this.#complete(run, calls);
        },
      });
    } catch (error) {
      pill?.hide();
      if (error instanceof RunStopped) return;
      if (!calls.every(({ hideError }) => hideError)) toast.error({ text1: '同步失败，请稍后重试' });
      for (const { onError } of calls) onError?.(error);
    }
  }

  #complete({ userId }: SyncRun, calls: readonly SyncOptions[]): void {
    if (calls.some(({ updateSyncTime }) => updateSyncTime)) {
      syncSettingsStore.stamp(userId, { lastSyncTime: new Date(this.#clock.now()) });
    }
    for (const { onCompleted } of calls) onCompleted?.();
  }
}

export const syncHandler = new SyncHandlerUtil(() => SyncManager.getInstance(), systemClock);

startPeriodicSync(() => {
  // A running sync serves the periodic one too.
  if (syncHandler.isSyncInProgress()) return;
  void syncHandler.sync({ updateSyncTime: true, hideToast: true, forceSync: true });
}, systemClock);
