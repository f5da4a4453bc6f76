// Reads the bodies of requests into memory: each up to a limit of its own, all that are there up to a common one, and those of one
// sender up to a share of that.
import { countersOf, type Sender } from './Sender.ts';

interface Limits {
  /** Bytes. */
  together: number;
  /** For each account, and for each network whatever accounts it uses. */
  share: number;
  /** Milliseconds without a byte, after which a body has failed. */
  silence: number;
}

/** One that is still coming in. */
interface Incoming {
  counters: readonly string[];
  /** Bytes that have come. */
  size: number;
  cancel: () => void;
}

export class BodyReader {
  readonly #limits: Limits;
  readonly #incoming = new Set<Incoming>();
  #held = 0;
  readonly #heldBy = new Map<string, number>();

  /** The share has room for the photos of a whole task. */
  constructor(limits: Limits = { together: 200_000_000, share: 60_000_000, silence: 20_000 }) {
    this.#limits = limits;
  }

  /**
   * What `work` makes of the body, which counts until that has ended. "tooLarge" with more than `limit` bytes, "noRoom" when there
   * was too little room for it, or nothing more came: it may be sent again.
   */
  async read<T>(
    request: Request,
    limit: number,
    sender: Sender,
    work: (content: Buffer<ArrayBuffer>) => Promise<T>,
  ): Promise<T | 'tooLarge' | 'noRoom'> {
    if (Number(request.headers.get('Content-Length') ?? 0) > limit) return 'tooLarge';
    const reader = request.body?.getReader();
    const cancel = () => void reader?.cancel().catch(() => {});
    const body: Incoming = { counters: countersOf(sender), size: 0, cancel };
    const parts: Uint8Array[] = [];
    const silence = setTimeout(() => this.#giveUp(body), this.#limits.silence);
    this.#incoming.add(body);
    try {
      for (let part; (part = (await reader?.read())?.value);) {
        silence.refresh();
        this.#hold(body, part.length);
        parts.push(part);
        if (body.size > limit) {
          cancel();
          return 'tooLarge';
        }
        this.#makeRoom(body);
      }
      if (!this.#incoming.delete(body)) return 'noRoom';
      clearTimeout(silence);
      return await work(Buffer.concat(parts.splice(0)));
    } finally {
      clearTimeout(silence);
      this.#incoming.delete(body);
      this.#hold(body, -body.size);
    }
  }

  /** Whoever sends too much at once goes without. Where all together do, it is the sender who holds the most. */
  #makeRoom(newest: Incoming): void {
    const { together, share } = this.#limits;
    if (this.#heldBySenderOf(newest) > share) this.#giveUp(newest);
    while (this.#held > together && this.#incoming.size > 0) {
      const weightOf = (body: Incoming) => this.#heldBySenderOf(body) + body.size;
      this.#giveUp(
        [...this.#incoming].reduce((most, body) => (weightOf(body) > weightOf(most) ? body : most)),
      );
    }
  }

  /** Its reader finds the end of the body, and that it isn't expected any more. */
  #giveUp(body: Incoming): void {
    this.#incoming.delete(body);
    this.#hold(body, -body.size);
    body.cancel();
  }

  #heldBySenderOf({ counters }: Incoming): number {
    return Math.max(...counters.map((counter) => this.#heldBy.get(counter) ?? 0));
  }

  #hold(body: Incoming, bytes: number): void {
    body.size += bytes;
    this.#held += bytes;
    for (const counter of body.counters) {
      const held = (this.#heldBy.get(counter) ?? 0) + bytes;
      if (held === 0) this.#heldBy.delete(counter);
      else this.#heldBy.set(counter, held);
    }
  }
}
