// The time of a simulated world: events in their order, whatever time they really take.

/** Whose code an event runs. */
export interface Actor {
  /** Milliseconds by which the actor's clock is wrong. */
  readonly skew: number;
  /** Makes everything that the whole process shares this actor's own. */
  enter(): void;
}

interface Event {
  time: number;
  actor: Actor;
  act: () => unknown;
}

const NOBODY: Actor = { skew: 0, enter() {} };
const RealDate = globalThis.Date;

export class VirtualWorld {
  /** Epoch milliseconds. */
  now = RealDate.UTC(2025, 2, 7);
  #actor = NOBODY;
  #events: Event[] = [];
  #failure: { error: unknown } | null = null;

  /** Runs `act` so many milliseconds later; gives back the function that calls it off. */
  after(milliseconds: number, act: Event['act'], actor = NOBODY): () => void {
    const event = { time: this.now + milliseconds, actor, act };
    const place = this.#events.findLastIndex(({ time }) => time <= event.time) + 1;
    this.#events.splice(place, 0, event);
    return () => {
      event.act = () => {};
    };
  }

  /** For errors that nobody waits for. */
  fail(error: unknown): void {
    this.#failure ??= { error };
  }

  /** Plays all events, those included that others cause. */
  async play(): Promise<void> {
    for (let event; (event = this.#events.shift());) {
      this.now = event.time;
      this.#actor = event.actor;
      event.actor.enter();
      await event.act();
      // Everything that follows at once belongs to the same moment.
      await new Promise(setImmediate);
      if (this.#failure) throw this.#failure.error;
    }
  }

  /** Everything reads the clock of whoever acts until the returned function is called. */
  setDate(): () => void {
    const now = () => this.now + this.#actor.skew;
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
