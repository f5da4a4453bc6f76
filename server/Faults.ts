// What goes wrong while the server runs, and no caller can do anything about. The log keeps all of it, and the console says once a
// day what the person who runs the server can put right.
import { ExpiringMap } from './ExpiringMap.ts';
import { explain } from './StartError.ts';
import type { World } from './World.ts';

const DAY = 24 * 60 * 60_000;

export class Faults {
  readonly #world: Pick<World, 'log' | 'clock'>;
  readonly #told = new ExpiringMap<true>(DAY);

  constructor(world: Pick<World, 'log' | 'clock'>) {
    this.#world = world;
  }

  /** `path` says what was being done. */
  note(path: string, error: Error): void {
    const { log, clock } = this.#world;
    log({ event: 'fault', path, message: error.message, stack: error.stack });
    const explanation = explain(error);
    if (explanation === null || this.#told.get(explanation, clock())) return;
    this.#told.set(explanation, true, clock());
    console.error(explanation);
  }
}
