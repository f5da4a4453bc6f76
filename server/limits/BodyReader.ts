// Reads the bodies of requests into memory: each up to a limit of its own, all that are under way up to a common one, and
// those of one sender up to a share of that.

interface Sender {
  /** null for a stranger. */
  account: string | null;
  address: string;
}

interface Limits {
  /** Bytes. */
  together: number;
  /** For each account, and for each address whatever accounts it uses. */
  share: number;
}

export class BodyReader {
  readonly #limits: Limits;
  #held = 0;
  readonly #heldOf = new Map<string, number>();

  /** The share has room for the photos of a whole task. */
  constructor(limits: Limits = { together: 200_000_000, share: 60_000_000 }) {
    this.#limits = limits;
  }

  /** "tooLarge" with more than `limit` bytes, "noRoom" when those that are under way leave too little: it may be sent again. */
  async read(
    request: Request,
    limit: number,
    { account, address }: Sender,
  ): Promise<Buffer<ArrayBuffer> | 'tooLarge' | 'noRoom'> {
    if (Number(request.headers.get('Content-Length') ?? 0) > limit) return 'tooLarge';
    const holders = [`address ${address}`, ...(account === null ? [] : [`account ${account}`])];
    const parts: Uint8Array[] = [];
    let size = 0;
    try {
      for await (const part of request.body ?? []) {
        size += part.length;
        this.#hold(part.length, holders);
        if (size > limit) return 'tooLarge';
        if (!this.#hasRoom(holders)) return 'noRoom';
        parts.push(part);
      }
      return Buffer.concat(parts);
    } finally {
      this.#hold(-size, holders);
    }
  }

  #hold(bytes: number, holders: readonly string[]): void {
    this.#held += bytes;
    for (const holder of holders) {
      const held = (this.#heldOf.get(holder) ?? 0) + bytes;
      if (held === 0) this.#heldOf.delete(holder);
      else this.#heldOf.set(holder, held);
    }
  }

  #hasRoom(holders: readonly string[]): boolean {
    const { together, share } = this.#limits;
    return this.#held <= together && holders.every((holder) => this.#heldOf.get(holder)! <= share);
  }
}
