// Work that is done once for everybody who asks while it lasts: late callers share its reports and its outcome.
import { SyncLogger } from '#core/diagnostics/Logger.ts';
import { RunStopped, type SyncRun } from './SyncRun.ts';

type Listener<Progress> = (progress: Progress) => void;

interface Waiter {
  cancel: (reason: Error) => void;
}

interface Running<Result, Progress> {
  run: SyncRun;
  result: Promise<Result>;
  waiters: Waiter[];
  listeners: Listener<Progress>[];
  latest: Progress | null;
}

export class JoinableRun<Result, Progress> {
  readonly #work: (run: SyncRun, onProgress: Listener<Progress>) => Promise<Result>;
  #running: Running<Result, Progress> | null = null;

  constructor(work: (run: SyncRun, onProgress: Listener<Progress>) => Promise<Result>) {
    this.#work = work;
  }

  get isRunning(): boolean {
    return this.#running?.run.isCurrent() ?? false;
  }

  get waiterCount(): number {
    return this.#running?.waiters.length ?? 0;
  }

  /** Joins the work in progress, unless that belongs to an account that has left. */
  start(run: SyncRun, onProgress?: Listener<Progress>): Promise<Result> {
    const running = this.#running;
    if (!running || !this.isRunning) return this.#begin(run, onProgress);
    if (onProgress) {
      running.listeners.push(onProgress);
      if (running.latest !== null) tell(onProgress, running.latest);
    }
    const { promise: cancelled, reject: cancel } = Promise.withResolvers<never>();
    running.waiters.push({ cancel });
    return Promise.race([running.result, cancelled]);
  }

  /** Lets go of the work, which itself goes on to its end; those who joined it fail with the reason. */
  release(reason: Error): void {
    const running = this.#running;
    this.#running = null;
    if (!running) return;
    running.listeners.length = 0;
    for (const { cancel } of running.waiters) cancel(reason);
  }

  #begin(run: SyncRun, onProgress?: Listener<Progress>): Promise<Result> {
    this.release(new RunStopped('The account changed during the run.'));
    const listeners = onProgress ? [onProgress] : [];
    const work = async () => {
      try {
        return await this.#work(run, (progress) => {
          running.latest = progress;
          for (const listener of running.listeners) tell(listener, progress);
        });
      } finally {
        // Free before anybody hears of the end: whoever asks then starts anew.
        if (this.#running === running) this.#running = null;
      }
    };
    const running: Running<Result, Progress> = { run, waiters: [], listeners, latest: null, result: null! };
    this.#running = running;
    running.result = work();
    return running.result;
  }
}

function tell<Progress>(listener: Listener<Progress>, progress: Progress): void {
  try {
    listener(progress);
  } catch (error) {
    SyncLogger.error('【SYNC】进度回调失败:', error);
  }
}
