// The transaction that every task write runs in. What must follow a change waits for its commit and is dropped at a
// rollback.
import { AppLogger } from '#core/diagnostics/Logger.ts';
import { currentOwner } from '#core/shared/SharedCommon.ts';
import type { Database } from '#platform/objectdb/Database.ts';

type Callback = () => unknown;

export interface WriteTx {
  afterCommit(callback: Callback): void;
  /** Only the first callback under a key runs. */
  afterCommitOnce(key: string, callback: Callback): void;
}

/** The write that is running right now, which the writes inside it join. */
let running: { database: Database; queue: CallbackQueue } | null = null;

/**
 * Joins the write that is running, or the transaction that somebody else opened, or opens one. The callbacks have run
 * when the outermost call returns; in somebody else's transaction they follow its commit.
 */
export function runWrite<T>(fn: (tx: WriteTx) => T, database: Database = currentOwner().realm): T {
  if (!database.isInTransaction) return database.write(() => runWrite(fn, database));
  if (running?.database === database) return fn(running.queue);
  const outer = running;
  const queue = new CallbackQueue();
  database.afterCommit(() => queue.run());
  running = { database, queue };
  try {
    return fn(queue);
  } finally {
    running = outer;
  }
}

class CallbackQueue implements WriteTx {
  readonly #callbacks: Callback[] = [];
  readonly #keys = new Set<string>();

  afterCommit(callback: Callback): void {
    this.#callbacks.push(callback);
  }

  afterCommitOnce(key: string, callback: Callback): void {
    if (this.#keys.has(key)) return;
    this.#keys.add(key);
    this.afterCommit(callback);
  }

  run(): void {
    for (const callback of this.#callbacks) {
      try {
        const result = callback();
        if (result instanceof Promise) {
          result.catch((error: unknown) => AppLogger.warn('【runWrite】afterCommit 异步回调出错', error));
        }
      } catch (error) {
        AppLogger.warn('【runWrite】afterCommit 回调出错', error);
      }
    }
  }
}
