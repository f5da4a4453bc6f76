// What runs of tests share: waits that end with their page, and the text of a failure.

/** True after so many milliseconds, or false as soon as the signal ends the wait. */
export const pause = (milliseconds: number, signal: AbortSignal): Promise<boolean> =>
  new Promise((resolve) => {
    const isOver = () => {
      signal.removeEventListener('abort', isEnded);
      resolve(true);
    };
    const timer = setTimeout(isOver, milliseconds);
    const isEnded = () => {
      clearTimeout(timer);
      resolve(false);
    };
    if (signal.aborted) isEnded();
    else signal.addEventListener('abort', isEnded, { once: true });
  });

export const messageOf = (failure: unknown): string =>
  failure instanceof Error ? failure.message : String(failure);
