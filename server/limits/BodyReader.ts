// Reads the bodies of requests into memory: each up to a limit of its own, and all within what senders share.
import type { Sender } from './Sender.ts';
import { type MemoryLimits, SharedMemory } from './SharedMemory.ts';

interface Limits extends MemoryLimits {
  /** Milliseconds without a byte, after which a body has failed. */
  silence: number;
}

export class BodyReader {
  readonly #memory: SharedMemory;
  readonly #silence: number;

  /** The share has room for the photos of a whole task. */
  constructor(
    { silence, ...limits }: Limits = { together: 200_000_000, share: 60_000_000, silence: 20_000 },
  ) {
    this.#memory = new SharedMemory(limits);
    this.#silence = silence;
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
    // Its reader then finds the end of the body, and that it isn't expected any more.
    const cancel = () => void reader?.cancel().catch(() => {});
    const body = this.#memory.begin(sender, cancel);
    const parts: Uint8Array[] = [];
    const silence = setTimeout(() => this.#memory.end(body), this.#silence);
    try {
      for (let part; (part = (await reader?.read())?.value);) {
        silence.refresh();
        if (body.size + part.length > limit) {
          cancel();
          return 'tooLarge';
        }
        parts.push(part);
        this.#memory.add(body, part.length);
      }
      if (!this.#memory.keep(body)) return 'noRoom';
      clearTimeout(silence);
      return await work(Buffer.concat(parts.splice(0)));
    } finally {
      clearTimeout(silence);
      this.#memory.free(body);
    }
  }
}
