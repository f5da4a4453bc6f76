// One window owns a database: each keeps all records in memory, so two would undo each other's changes.

/** Milliseconds for the owner to save its changes and close. */
const HAND_OVER_TIME = 10_000;
/** Milliseconds. A window that is reloaded or just closed needs a moment to free its locks. */
const LEAVING_TIME = 1000;

/** Another window has the database open. */
export class DatabaseInUseError extends Error {
  readonly code = 'IN_USE';
  override readonly name = 'DatabaseInUseError';

  constructor(lockName: string, cause?: unknown) {
    super(`IN_USE: ${lockName} is open in another window`, { cause });
  }
}

export interface WindowLock {
  release(): void;
}

/** How many locks of a name this window holds or waits for. */
const ownLocks = new Map<string, number>();

/**
 * The browser frees the lock of a window that is gone, also of a killed one. With `takeOver` the owner is asked to give
 * it up, which it does once its changes are saved. `onWanted` is called when another window asks for this one. A lock
 * of this very window is waited for: when the app restarts, it opens a database that it is still closing.
 */
export async function lockForWindow(
  name: string,
  takeOver: boolean,
  onWanted: () => void,
): Promise<WindowLock> {
  if (!('locks' in navigator)) throw new Error('databases need HTTPS or localhost');
  const own = ownLocks.get(name) ?? 0;
  ownLocks.set(name, own + 1);
  const channel = new BroadcastChannel(name);
  const leave = (): void => {
    channel.close();
    ownLocks.set(name, ownLocks.get(name)! - 1);
  };
  try {
    // oxlint-disable-next-line unicorn/require-post-message-target-origin -- a channel has no target
    if (takeOver) channel.postMessage('wanted');
    const free = await requestLock(name, takeOver || own > 0 ? HAND_OVER_TIME : LEAVING_TIME);
    channel.addEventListener('message', onWanted);
    return {
      release() {
        leave();
        free();
      },
    };
  } catch (error) {
    leave();
    throw error;
  }
}

/** Gives the function that frees the lock. */
function requestLock(name: string, patience: number): Promise<() => void> {
  return new Promise((resolve, reject) => {
    const hold = () => new Promise<void>((free) => resolve(free));
    navigator.locks.request(name, { signal: AbortSignal.timeout(patience) }, hold).catch((error: unknown) => {
      const isTimeout = error instanceof DOMException && error.name === 'TimeoutError';
      reject(isTimeout ? new DatabaseInUseError(name, error) : error);
    });
  });
}
