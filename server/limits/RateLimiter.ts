// Counts calls in fixed windows of time. Kept in memory: a restart forgives everybody.

export interface RateLimit {
  calls: number;
  /** Milliseconds. */
  per: number;
}

const MANY_WINDOWS = 10_000;

export class RateLimiter {
  readonly #isOn: boolean;
  readonly #windows = new Map<string, { calls: number; ends: number }>();

  constructor(isOn: boolean) {
    this.#isOn = isOn;
  }

  /** Whether this call is still within the limit; it counts either way. */
  allows(key: string, { calls, per }: RateLimit, now: number): boolean {
    if (!this.#isOn) return true;
    const open = this.#windows.get(key);
    // One that would last longer than `per` was opened before the clock was set back.
    if (open && open.ends > now && open.ends - now <= per) {
      open.calls += 1;
      return open.calls <= calls;
    }
    if (this.#windows.size >= MANY_WINDOWS) this.#forgetEnded(now);
    this.#windows.set(key, { calls: 1, ends: now + per });
    return true;
  }

  #forgetEnded(now: number): void {
    for (const [key, { ends }] of this.#windows) if (ends <= now) this.#windows.delete(key);
  }
}
