// Memory that all senders have together, and each up to a share of it. Whoever takes too much at once goes without; where all together
// do, it is the sender who holds the most.
import { countersOf, type Sender } from './Sender.ts';

export interface MemoryLimits {
  /** Bytes. */
  together: number;
  /** For each account, and for each network whatever accounts it uses. */
  share: number;
}

/** What one request holds. */
export interface Load {
  readonly counters: readonly string[];
  /** Bytes. */
  size: number;
  /** Called when others need the room. */
  readonly giveWay: () => void;
}

export class SharedMemory {
  readonly #limits: MemoryLimits;
  /** Those that can still give way. */
  readonly #yielding = new Set<Load>();
  #held = 0;
  readonly #heldBy = new Map<string, number>();

  constructor(limits: MemoryLimits) {
    this.#limits = limits;
  }

  /** Of the sender's share. */
  hasRoom(sender: Sender, bytes: number): boolean {
    return this.#heldBySenderOf({ counters: countersOf(sender) }) + bytes <= this.#limits.share;
  }

  begin(sender: Sender, giveWay: () => void): Load {
    const load: Load = { counters: countersOf(sender), size: 0, giveWay };
    this.#yielding.add(load);
    return load;
  }

  /** It may have to give way for that itself. */
  add(load: Load, bytes: number): void {
    this.#hold(load, bytes);
    const { together, share } = this.#limits;
    const heldBySender = this.#heldBySenderOf(load);
    // One alone may be larger: else nobody would ever get it through.
    if (heldBySender > share && heldBySender > load.size) this.end(load);
    while (this.#held > together && this.#yielding.size > 0) {
      const weightOf = (each: Load) => this.#heldBySenderOf(each) + each.size;
      this.end([...this.#yielding].reduce((most, each) => (weightOf(each) > weightOf(most) ? each : most)));
    }
  }

  end(load: Load): void {
    this.free(load);
    load.giveWay();
  }

  /** From now on it stays until it is freed. False where it had to give way before. */
  keep(load: Load): boolean {
    return this.#yielding.delete(load);
  }

  free(load: Load): void {
    this.#yielding.delete(load);
    this.#hold(load, -load.size);
  }

  #heldBySenderOf({ counters }: Pick<Load, 'counters'>): number {
    return Math.max(...counters.map((counter) => this.#heldBy.get(counter) ?? 0));
  }

  #hold(load: Load, bytes: number): void {
    load.size += bytes;
    this.#held += bytes;
    for (const counter of load.counters) {
      const held = (this.#heldBy.get(counter) ?? 0) + bytes;
      if (held === 0) this.#heldBy.delete(counter);
      else this.#heldBy.set(counter, held);
    }
  }
}
