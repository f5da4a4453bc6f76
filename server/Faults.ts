// What goes wrong while the server runs, and no caller can do anything about. The log keeps all of it, and the console says once what
// the person who runs the server can put right.
import type { Log } from './log.ts';
import { explain } from './StartError.ts';

export class Faults {
  readonly #log: Log;
  readonly #told = new Set<string>();

  constructor(log: Log) {
    this.#log = log;
  }

  /** `path` says what was being done. */
  note(path: string, error: Error): void {
    this.#log({ event: 'fault', path, message: error.message, stack: error.stack });
    const explanation = explain(error);
    if (explanation === null || this.#told.has(explanation)) return;
    this.#told.add(explanation);
    console.error(explanation);
  }
}
