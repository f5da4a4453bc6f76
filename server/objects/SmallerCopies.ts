// Smaller copies of pictures, as the end of an image's address asks for them:
// "x-oss-process=image/resize,w_300,m_lfit/quality,q_80".
import sharp, { type Metadata } from 'sharp';
import { MOST_PICTURE_PIXELS } from '#core/constants.ts';
import type { Sender } from '../limits/Sender.ts';
import { Turns } from '../limits/Turns.ts';
import { withoutTexts } from './withoutTexts.ts';

export interface Original {
  /** Another content has another name. */
  name: string;
  read: () => Uint8Array | Promise<Uint8Array>;
}

interface Copy {
  type: string;
  content: Uint8Array<ArrayBuffer>;
}

type Size = { width: number } | { height: number };

/**
 * Pixels. Screens ask for what they show, which is another number on each; they get the next of these, so that a few copies do for
 * all of them.
 */
const LENGTHS = [160, 240, 360, 480, 720, 1080];
const QUALITY = 80;
/** A small file can claim many more, and drawing it would take all the memory there is. */
const MOST_PIXELS = MOST_PICTURE_PIXELS;
/** Of one that comes into focus little by little, and is all in memory until its end. The app sends no such files. */
const MOST_PROGRESSIVE_PIXELS = MOST_PIXELS / 4;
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

function readSize(instruction: string): Size | null {
  const [, side, wanted] = /^image\/resize,(?:.*,)?([wh])_(\d{1,5})(?=[,/]|$)/.exec(instruction) ?? [];
  if (!side) return null;
  const length = LENGTHS.find((each) => each >= Number(wanted)) ?? LENGTHS.at(-1)!;
  return side === 'w' ? { width: length } : { height: length };
}

const isModest = ({ width, height, pages = 1, isProgressive }: Metadata): boolean =>
  width * height * pages <= (isProgressive ? MOST_PROGRESSIVE_PIXELS : MOST_PIXELS);

/** null for what can't be drawn. Never enlarges. */
async function draw({ read }: Original, size: Size): Promise<Copy | null> {
  try {
    const picture = sharp(withoutTexts(await read()), { limitInputPixels: MOST_PIXELS });
    if (!isModest(await picture.metadata())) return null;
    const content = await picture
      // Turned upright first: the copy no longer says how the camera was held.
      .autoOrient()
      .resize({ ...size, withoutEnlargement: true })
      .webp({ quality: QUALITY })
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
  /** Together they would be no faster, and take the memory of all. */
  readonly #turns = new Turns();

  /**
   * Whether it is a picture of which smaller copies can be drawn: without them, whoever sees it in a list would have to load it as it
   * is. Reads no more than its measures.
   */
  isDrawable(content: Uint8Array, sender: Sender): Promise<boolean> {
    return this.#turns.take(sender, async () => {
      try {
        return isModest(await sharp(withoutTexts(content)).metadata());
      } catch {
        return false;
      }
    });
  }

  /** null where nothing is asked for, and for what can't be drawn: the original must do then. */
  async get(
    original: Original,
    instruction: string,
    sender: Sender,
    request: AbortSignal,
  ): Promise<Copy | null> {
    const size = readSize(instruction);
    if (!size) return null;
    const key = `${JSON.stringify(size)} ${original.name}`;
    if (!this.#kept.has(key)) {
      await this.#turns.take(sender, async () => {
        // It may have been drawn for somebody else meanwhile, and whoever asked may be gone.
        if (!this.#kept.has(key) && !request.aborted) this.#keep(key, await draw(original, size));
      });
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
