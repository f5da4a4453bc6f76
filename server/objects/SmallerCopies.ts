// Smaller copies of pictures, as the end of an image's address asks for them:
// "x-oss-process=image/resize,w_300,m_lfit/quality,q_80".
import sharp from 'sharp';

interface Original {
  /** Another content has another name. */
  name: string;
  read: () => Uint8Array | Promise<Uint8Array>;
}

interface Copy {
  type: string;
  content: Uint8Array<ArrayBuffer>;
}

interface Size {
  width: number | undefined;
  height: number | undefined;
  quality: number;
}

const LARGEST_SIDE = 4096;
/** Of a large photo. A small file can claim many more, and drawing it would take all the memory there is. */
const MOST_PIXELS = 50_000_000;
/** Seconds. The others wait meanwhile. */
const LONGEST_DRAWING = 20;
/** Bytes. A screen full of pictures takes one or two million. */
const MOST_KEPT = 30_000_000;

/** Bytes, with those around the picture. */
const sizeOf = (copy: Copy | null): number => (copy?.content.length ?? 0) + 500;

// What stands in a file is up to its sender: only the common kinds of photos are opened.
sharp.block({ operation: ['VipsForeignLoad'] });
sharp.unblock({
  operation: ['VipsForeignLoadJpeg', 'VipsForeignLoadPng', 'VipsForeignLoadWebp', 'VipsForeignLoadNsgif'],
});

const readNumber = (instruction: string, name: string): number | undefined => {
  const digits = new RegExp(`[,/]${name}_(\\d{1,5})(?=[,/]|$)`).exec(instruction)?.[1];
  return digits ? Math.min(Math.max(Number(digits), 1), LARGEST_SIDE) : undefined;
};

function readSize(instruction: string): Size | null {
  const width = readNumber(instruction, 'w');
  const height = readNumber(instruction, 'h');
  if (!instruction.startsWith('image/resize,') || !(width ?? height)) return null;
  return { width, height, quality: Math.min(readNumber(instruction, 'q') ?? 80, 100) };
}

/** null for what can't be drawn. Never enlarges. */
async function draw({ read }: Original, { width, height, quality }: Size): Promise<Copy | null> {
  try {
    const content = await sharp(await read(), { limitInputPixels: MOST_PIXELS })
      // Turned upright first: the copy no longer says how the camera was held.
      .autoOrient()
      .resize({ width, height, fit: 'inside', withoutEnlargement: true })
      .webp({ quality })
      .timeout({ seconds: LONGEST_DRAWING })
      .toBuffer();
    return { type: 'image/webp', content: new Uint8Array(content) };
  } catch {
    return null;
  }
}

export class SmallerCopies {
  /** The latest ones. null for what can't be drawn: to find that out may take long, too. */
  readonly #kept = new Map<string, Copy | null>();
  #keptBytes = 0;
  #last: Promise<void> = Promise.resolve();

  /** null where nothing is asked for, and for what can't be drawn: the original must do then. */
  async get(original: Original, instruction: string, request: AbortSignal): Promise<Copy | null> {
    const size = readSize(instruction);
    if (!size) return null;
    const key = `${size.width}x${size.height} ${size.quality} ${original.name}`;
    if (!this.#kept.has(key)) {
      // One after another: together they are no faster, and take the memory of all.
      this.#last = this.#last.then(async () => {
        // It may have been drawn for somebody else meanwhile, and whoever asked may be gone.
        if (!this.#kept.has(key) && !request.aborted) this.#keep(key, await draw(original, size));
      });
      await this.#last;
    }
    return this.#kept.get(key) ?? null;
  }

  #keep(key: string, copy: Copy | null): void {
    this.#kept.set(key, copy);
    this.#keptBytes += sizeOf(copy);
    for (const [oldest, old] of this.#kept) {
      if (this.#keptBytes <= MOST_KEPT) break;
      this.#kept.delete(oldest);
      this.#keptBytes -= sizeOf(old);
    }
  }
}
