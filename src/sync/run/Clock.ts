// Time as the sync engine sees it; tests give each device a clock of its own.

export interface Clock {
  /** Epoch milliseconds. */
  now(): number;
  /** Calls back once, so many milliseconds later; gives back the function that calls it off. */
  after(milliseconds: number, callback: () => void): () => void;
}

export const systemClock: Clock = {
  now: () => Date.now(),
  after(milliseconds, callback) {
    const timer = setTimeout(callback, milliseconds);
    return () => clearTimeout(timer);
  },
};
