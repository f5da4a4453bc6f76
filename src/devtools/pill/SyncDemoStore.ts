// Plays a sync on the progress pill, without any sync, and keeps the app busy meanwhile.
import { makeAutoObservable } from 'mobx';
import { Logger } from '#core/diagnostics/Logger.ts';
import { pause } from '#devtools/page/testRuns.ts';
import { syncUpgradeDialogStore as pill } from '#sync/syncUpgradeDialogStore.ts';

/** Milliseconds to wait, and how far the upload or the download then is. */
const STEPS: readonly [wait: number, progress: number][] = [
  [500, 50],
  [500, 100],
  [1400, 50],
  [400, 100],
];
/** Milliseconds. */
const TIME_TO_COMPLETION = 500;
const RESTART_PAUSE = 300;
const BLOCK_DELAY = 100;
const BLOCK_PART = 300;
const BLOCK_PARTS = 10;
const STORM_PAUSE = 1;
const STORM_SIZE = 1000;

const log = new Logger();

export class SyncDemoStore {
  isPillShown = false;
  isSyncing = false;
  isUnderStress = false;
  /** Whoever reads it is drawn again in a storm. */
  drawing = 0;
  /** Ends the waits of the sync that is played, and of the storm over it. */
  private run = new AbortController();

  constructor() {
    makeAutoObservable<this, 'run'>(this, { run: false }, { autoBind: true });
  }

  open(): void {
    pill.setCompleteCallback(() => {
      log.log('同步已完成！动画完成回调被触发');
      this.rest();
    });
  }

  close(): void {
    pill.setCompleteCallback();
    if (this.isPillShown) this.handleHideDialog();
    else this.run.abort();
  }

  handleShowDialog(): void {
    if (!this.isSyncing) void this.play(this.begin());
  }

  handleHideDialog(): void {
    this.run.abort();
    pill.hide();
    this.rest();
  }

  handleComplete(): void {
    this.run.abort();
    pill.complete();
  }

  async handleQuickRestart(): Promise<void> {
    if (this.isSyncing) return;
    const signal = this.begin();
    pill.hide();
    this.isPillShown = false;
    if (await pause(RESTART_PAUSE, signal)) await this.play(signal);
  }

  /** Nothing of the page moves for three seconds. */
  async blockThread(): Promise<void> {
    const signal = this.stress();
    if (await pause(BLOCK_DELAY, signal)) {
      const start = performance.now();
      for (let part = 0; part < BLOCK_PARTS; part++) {
        log.log(`阻塞脚本线程: ${part}/${BLOCK_PARTS}`);
        while (performance.now() < start + (part + 1) * BLOCK_PART);
      }
      log.log(`阻塞结束，用时 ${((performance.now() - start) / 1000).toFixed(2)} 秒`);
    }
    this.relax();
  }

  async handleFrequentRendering(): Promise<void> {
    const signal = this.stress();
    log.log('开始频繁触发渲染...');
    let count = 0;
    while (count < STORM_SIZE && (await pause(STORM_PAUSE, signal))) {
      count += 1;
      this.draw();
    }
    if (count === STORM_SIZE) log.log(`频繁渲染结束，共触发了 ${count} 次渲染`);
    this.relax();
  }

  private begin(): AbortSignal {
    this.isSyncing = true;
    this.run.abort();
    this.run = new AbortController();
    return this.run.signal;
  }

  private async play(signal: AbortSignal): Promise<void> {
    pill.show('正在同步');
    this.isPillShown = true;
    for (const [wait, progress] of STEPS) {
      if (!(await pause(wait, signal))) return;
      pill.updateProgress(progress);
    }
    if (await pause(TIME_TO_COMPLETION, signal)) pill.complete();
  }

  /** The pill is on the screen while the app is kept busy. */
  private stress(): AbortSignal {
    if (!this.isPillShown) this.handleShowDialog();
    this.isUnderStress = true;
    return this.run.signal;
  }

  private relax(): void {
    this.isUnderStress = false;
  }

  private draw(): void {
    this.drawing += 1;
  }

  private rest(): void {
    this.isPillShown = false;
    this.isSyncing = false;
  }
}
