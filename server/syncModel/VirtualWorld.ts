// The time of a simulated world: events in their order, whatever time they really take.

interface Event {
  time: number;
  /** What the clock of whoever acts is wrong by, in milliseconds. */
  skew: number;
  act: () => void | Promise<void>;
}

const RealDate = globalThis.Date;

export class VirtualWorld {
  /** Epoch milliseconds. */
  now = RealDate.UTC(2025, 2, 7);
  #events: Event[] = [];
  #skew = 0;

  /** Runs `act` so many milliseconds later, on a clock that is wrong by `skew`. */
  after(milliseconds: number, act: Event['act'], skew = 0): () => void {
    const event = { time: this.now + milliseconds, skew, act };
    const place = this.#events.findLastIndex(({ time }) => time <= event.time) + 1;
    this.#events.splice(place, 0, event);
    return () => {
      event.act = () => {};
    };
  }

  /** Plays all events, those included that others cause. */
  async play(): Promise<void> {
    for (let event; (event = this.#events.shift()); ) {
      this.now = event.time;
      this.#skew = event.skew;
      await event.act();
      // Everything that follows at once belongs to the same moment.
      await new Promise(setImmediate);
    }
  }

  /** Everything reads this world's clock until the returned function is called. */
  setDate(): () => void {
    const now = () => this.now + this.#skew;
    class VirtualDate extends RealDate {
      constructor(...given: []) {
        super(...((given.length === 0 ? [now()] : given) as []));
      }
      static override now = now;
      static override [Symbol.hasInstance](value: unknown): boolean {
        return value instanceof RealDate;
      }
    }
    globalThis.Date = VirtualDate as DateConstructor;
    return () => {
      globalThis.Date = RealDate;
    };
  }
}
