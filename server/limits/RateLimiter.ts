// Counts calls, or what they bring, in fixed windows of time. Kept in memory: a restart forgives everybody.

export interface RateLimit {
  calls: number;
  /** Milliseconds. */
  per: number;
}

interface Window {
  calls: number;
  ends: number;
}

const MANY_WINDOWS = 10_000;

export class RateLimiter {
  readonly #isOn: boolean;
  readonly #windows = new Map<string, Window>();
  /** Windows at which those that have ended are looked for. */
  #many = MANY_WINDOWS;

  constructor(isOn: boolean) {
    this.#isOn = isOn;
  }

  /** Whether this call is still within the limit; it counts either way. */
  allows(key: string, limit: RateLimit, now: number): boolean {
    const isWithin = !this.isUsedUp(key, limit, now);
    this.count(key, limit, now);
    return isWithin;
  }

  /** Together with `count`, for what counts only when it fails, such as a guess. */
  isUsedUp(key: string, limit: RateLimit, now: number): boolean {
    return this.#isOn && (this.#openWindow(key, limit, now)?.calls ?? 0) >= limit.calls;
  }

  count(key: string, limit: RateLimit, now: number, amount = 1): void {
    const open = this.#openWindow(key, limit, now);
    if (open) {
      open.calls += amount;
      return;
    }
    if (this.#windows.size >= this.#many) this.#forgetEnded(now);
    this.#windows.set(key, { calls: amount, ends: now + limit.per });
  }

  #openWindow(key: string, { per }: RateLimit, now: number): Window | null {
    const window = this.#windows.get(key);
    // One that would last longer than `per` was opened before the clock was set back.
    return window && window.ends > now && window.ends - now <= per ? window : null;
  }

  #forgetEnded(now: number): void {
    for (const [key, { ends }] of this.#windows) if (ends <= now) this.#windows.delete(key);
    this.#many = Math.max(MANY_WINDOWS, 2 * this.#windows.size);
  }
}
