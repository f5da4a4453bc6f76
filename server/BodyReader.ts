// Reads the bodies of requests into memory: each up to a limit of its own, and all that are under way up to a common one.

/** Bytes. */
const MOST_TOGETHER = 200_000_000;

export class BodyReader {
  readonly #mostTogether: number;
  #held = 0;

  constructor(mostTogether = MOST_TOGETHER) {
    this.#mostTogether = mostTogether;
  }

  /** null when the body has more than `limit` bytes, or when those that are under way leave no room for it. */
  async read(request: Request, limit: number): Promise<Buffer<ArrayBuffer> | null> {
    if (Number(request.headers.get('Content-Length') ?? 0) > limit) return null;
    const parts: Uint8Array[] = [];
    let size = 0;
    try {
      for await (const part of request.body ?? []) {
        size += part.length;
        this.#held += part.length;
        if (size > limit || this.#held > this.#mostTogether) return null;
        parts.push(part);
      }
      return Buffer.concat(parts);
    } finally {
      this.#held -= size;
    }
  }
}
