// Which records of a class changed, in order, so that live sets can catch up when they are read.
import type { StoredRecord } from './StoredRecord.ts';

/** The latest entries stay: some sets are only read once the listeners are called. */
const KEPT = 512;

export class ChangeLog {
  #entries: StoredRecord[] = [];
  /** Position of the first entry that is still kept. */
  #start = 0;
  /** The furthest position that any reader has reached. */
  #readTo = 0;

  get end(): number {
    return this.#start + this.#entries.length;
  }

  add(record: StoredRecord): void {
    const isStillUnread = record.$logPosition >= Math.max(this.#readTo, this.#start);
    if (isStillUnread) return;
    record.$logPosition = this.end;
    this.#entries.push(record);
  }

  /** The changes from a position on; null when they are forgotten. */
  since(position: number): readonly StoredRecord[] | null {
    return position < this.#start ? null : this.#entries.slice(position - this.#start);
  }

  /** Every reader that has caught up says so: until then, a record that is entered already is not entered again. */
  markRead(): number {
    this.#readTo = this.end;
    return this.end;
  }

  /** Forgets old entries: a set that has not read them is built anew when somebody wants it. */
  trim(): void {
    if (this.#entries.length <= 2 * KEPT) return;
    this.#start = this.end - KEPT;
    this.#entries = this.#entries.slice(-KEPT);
  }
}
