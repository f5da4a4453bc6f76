// Remembers things for a while. In memory only: a restart forgets them all.

export class ExpiringMap<Value> {
  /** In the order of their ends, since all live equally long. */
  readonly #entries = new Map<string, { value: Value; ends: number }>();
  /** Milliseconds. */
  readonly #lifetime: number;

  constructor(lifetime: number) {
    this.#lifetime = lifetime;
  }

  /** How many take up memory: some of them may have ended since the last `set`. */
  get size(): number {
    return this.#entries.size;
  }

  get(key: string, now: number): Value | null {
    const entry = this.#entries.get(key);
    return entry && this.#isAlive(entry, now) ? entry.value : null;
  }

  /** Begins a new life, also for a key that is there. */
  set(key: string, value: Value, now: number): void {
    for (const [other, entry] of this.#entries) {
      if (this.#isAlive(entry, now)) break;
      this.#entries.delete(other);
    }
    this.#entries.delete(key);
    this.#entries.set(key, { value, ends: now + this.#lifetime });
  }

  delete(key: string): void {
    this.#entries.delete(key);
  }

  /** What would live longer than a whole life was remembered before the clock was set back. */
  #isAlive({ ends }: { ends: number }, now: number): boolean {
    return ends > now && ends - now <= this.#lifetime;
  }
}
