// Lets one piece of work at a time take the server's time: of those who wait, it is the turn of whoever has had the least. So a
// sender with a thousand calls holds up everybody else for one of them.
import { setImmediate } from 'node:timers';
import { countersOf, type Sender } from './Sender.ts';

/** Of the event loop, between two pieces: Node lets in one new connection with each, and hundreds may stand before the next caller. */
const ROUNDS = 10;

interface Waiting {
  counters: readonly string[];
  begin: () => void;
}

export class Turns {
  #isTaken = false;
  readonly #waiting = new Set<Waiting>();
  /** Milliseconds that each has had since nobody waited. */
  readonly #spent = new Map<string, number>();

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

  #spentBy(counter: string): number {
    return this.#spent.get(counter) ?? 0;
  }

  #shareOf({ counters }: Waiting): number {
    return counters.reduce((sum, counter) => sum + this.#spentBy(counter), 0);
  }
}
