// Lets one piece of work at a time take the server's time: of those who wait, it is the turn of whoever has had the least. So a
// sender with a thousand calls holds up everybody else for one of them.
import { setImmediate } from 'node:timers';
import { countersOf, type Sender } from './Sender.ts';

/** Of the event loop, between two pieces: Node lets in one new connection with each, and hundreds may stand before the next caller. */
const ROUNDS = 10;

/** Milliseconds after which half of what everybody has had is forgotten: a long first sync is no reason to wait for all that follow. */
const HALF_LIFE = 1000;

interface Waiting {
  counters: readonly string[];
  begin: () => void;
}

export class Turns {
  #isTaken = false;
  readonly #waiting = new Set<Waiting>();
  /** Milliseconds that each has had lately. */
  readonly #spent = new Map<string, number>();
  #halvedAt = 0;

  /** The turn lasts until the work has ended. */
  async take<T>(sender: Sender, work: () => T | Promise<T>): Promise<T> {
    const counters = countersOf(sender);
    if (this.#isTaken) await new Promise<void>((begin) => this.#waiting.add({ counters, begin }));
    this.#isTaken = true;
    const started = performance.now();
    try {
      return await work();
    } finally {
      const spent = performance.now() - started;
      for (const counter of counters) this.#spent.set(counter, this.#spentBy(counter) + spent);
      setImmediate(() => this.#passOn(ROUNDS));
    }
  }

  /** Whoever has called meanwhile is heard first, and may be the next. */
  #passOn(roundsLeft: number): void {
    if (roundsLeft > 0) {
      setImmediate(() => this.#passOn(roundsLeft - 1));
      return;
    }
    this.#forget();
    const [first, ...others] = this.#waiting;
    if (!first) {
      this.#isTaken = false;
      this.#spent.clear();
      return;
    }
    const next = others.reduce(
      (best, each) => (this.#shareOf(each) < this.#shareOf(best) ? each : best),
      first,
    );
    this.#waiting.delete(next);
    next.begin();
  }

  #forget(): void {
    const now = performance.now();
    if (now - this.#halvedAt < HALF_LIFE) return;
    this.#halvedAt = now;
    for (const [counter, spent] of this.#spent) {
      if (spent < 1) this.#spent.delete(counter);
      else this.#spent.set(counter, spent / 2);
    }
  }

  #spentBy(counter: string): number {
    return this.#spent.get(counter) ?? 0;
  }

  #shareOf({ counters }: Waiting): number {
    return counters.reduce((sum, counter) => sum + this.#spentBy(counter), 0);
  }
}
