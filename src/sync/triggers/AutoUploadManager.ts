// Sends local changes to the server without the user asking: a while after the last one, when the network comes back, and at
// once when the user leaves the app. Whoever begins to work after a rest gets what the others wrote, too.
import { SyncLogger } from '#core/diagnostics/Logger.ts';
import { UPLOAD_MODEL_LIST } from '#core/schema/schema.ts';
import { device } from '#platform/device/device.ts';
import type { Database } from '#platform/objectdb/Database.ts';
import type { Changes } from '#platform/objectdb/Results.ts';
import { type Clock, systemClock } from '#sync/run/Clock.ts';
import { countAllUnsyncedData } from '#sync/upload/collectBatchUploadData.ts';
import { NetworkError } from '#sync/run/askServer.ts';
import { findModel, type SyncedRecord } from '#sync/records/SyncedRecord.ts';
import { SyncManager } from '#sync/SyncManager.ts';
import { RunStopped, WaitCancelled } from '#sync/run/SyncRun.ts';
import { SyncStatusUtils } from '#sync/records/SyncStatusUtils.ts';

/** Milliseconds from the last change to its upload. */
const UPLOAD_DELAY = 8000;
/** Milliseconds without a change or a full sync, after which others may have written something. */
const REST = 60_000;
/** Milliseconds that a network gets after its return before it must carry something. */
const NETWORK_DELAY = 1000;
/**
 * Milliseconds after a call that found no server. Devices know whether they have a network, not whether it reaches the server, so
 * the call is tried again, each time after twice the wait. The same holds when the wait for another upload was cut short.
 */
const FIRST_RETRY = 30_000;
const LONGEST_RETRY = 300_000;

export class AutoUploadManager {
  static #instance: AutoUploadManager | null = null;

  readonly #manager: SyncManager;
  readonly #clock: Clock;
  #subscriptions: (() => void)[] = [];
  #cancelUpload: (() => void) | undefined;
  #retryDelay = FIRST_RETRY;
  /** The next upload is a full sync. */
  #isFetchDue = false;
  /** Epoch milliseconds of the last change or full sync. */
  #lastWork = 0;
  /** What else waits for the server. */
  readonly #waiting = new Set<() => void>();

  constructor(manager: SyncManager, clock: Clock) {
    this.#manager = manager;
    this.#clock = clock;
    manager.onFullSyncEnd = (failure) => this.#onFullSyncEnd(failure);
  }

  static getInstance(): AutoUploadManager {
    return (AutoUploadManager.#instance ??= new AutoUploadManager(SyncManager.getInstance(), systemClock));
  }

  /** Turns to another database. */
  watch(database: Database): void {
    this.stop();
    this.#retryDelay = FIRST_RETRY;
    this.#isFetchDue = false;
    this.#lastWork = this.#clock.now();
    this.#subscriptions = UPLOAD_MODEL_LIST.map((modelName) =>
      database
        .objects(findModel(database, modelName)!)
        .subscribe((changes: Changes<SyncedRecord>) => this.#onChange(database, changes)),
    );
    this.#subscriptions.push(
      device.network.subscribe(({ isConnected }) => {
        if (!isConnected || !this.#hasWork(database)) return;
        this.#retryDelay = FIRST_RETRY;
        this.#uploadAfter(NETWORK_DELAY);
      }),
      device.appState.subscribe((state) => {
        // The device may suspend the app at any moment from now on.
        if (state === 'background' && this.#hasWork(database)) void this.#upload();
      }),
    );
  }

  /** For what doesn't travel with the records and found no server: calls `send` when they are tried again. */
  whenReachable(send: () => void): void {
    this.#waiting.add(send);
    void this.#retry();
  }

  /** An upload that was due soon is dropped: the next sync sends its records. */
  stop(): void {
    this.#cancelUpload?.();
    this.#cancelUpload = undefined;
    for (const end of this.#subscriptions) end();
    this.#subscriptions = [];
  }

  #onChange(
    database: Database,
    { items, insertions, newModifications, deletions }: Changes<SyncedRecord>,
  ): void {
    const now = this.#clock.now();
    const isUnsynced = (place: number) => SyncStatusUtils.shouldRetryUpload(items[place]!.syncInfo, now);
    const leavesWork =
      insertions.some(isUnsynced) ||
      newModifications.some(isUnsynced) ||
      (deletions.length > 0 && this.#hasWork(database));
    if (!leavesWork) return;
    this.#isFetchDue ||= now - this.#lastWork >= REST;
    this.#lastWork = now;
    this.#uploadAfter(UPLOAD_DELAY);
  }

  #onFullSyncEnd(failure: unknown): void {
    this.#lastWork = this.#clock.now();
    this.#isFetchDue = hasMissedServer(failure);
    if (this.#isFetchDue) void this.#retry();
  }

  #hasWork(database: Database): boolean {
    if (this.#isFetchDue || this.#waiting.size > 0) return true;
    return countAllUnsyncedData(database, UPLOAD_MODEL_LIST, this.#clock.now()) > 0;
  }

  #uploadAfter(milliseconds: number): void {
    this.#cancelUpload?.();
    this.#cancelUpload = this.#clock.after(milliseconds, () => {
      this.#cancelUpload = undefined;
      void this.#upload();
    });
  }

  async #upload(): Promise<void> {
    try {
      if (this.#isFetchDue) await this.#manager.syncAll();
      await this.#manager.uploadEverything();
      const waiting = [...this.#waiting];
      this.#waiting.clear();
      // Without records to send, the server was not asked: the others may miss it again.
      if (waiting.length === 0) this.#retryDelay = FIRST_RETRY;
      for (const send of waiting) send();
    } catch (error) {
      if (error instanceof RunStopped) return;
      SyncLogger.warn('【AUTO_UPLOAD】自动上传失败:', error);
      if (hasMissedServer(error)) await this.#retry();
    }
  }

  async #retry(): Promise<void> {
    const subscriptions = this.#subscriptions;
    // A device without any network tells when it is back.
    const { isConnected } = await device.network.fetch();
    const isLeft = this.#subscriptions !== subscriptions;
    if (!isConnected || isLeft || this.#cancelUpload) return;
    this.#uploadAfter(this.#retryDelay);
    this.#retryDelay = Math.min(2 * this.#retryDelay, LONGEST_RETRY);
  }
}

const hasMissedServer = (failure: unknown): boolean =>
  failure instanceof NetworkError || failure instanceof WaitCancelled;
