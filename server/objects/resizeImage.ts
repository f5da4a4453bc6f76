// Smaller copies of pictures, as the end of an image's address asks for them:
// "x-oss-process=image/resize,w_300,m_lfit/quality,q_80".
import sharp from 'sharp';

interface Picture {
  type: string;
  content: Uint8Array<ArrayBuffer>;
}

const LARGEST_SIDE = 4096;
/** Of a large photo. A small file can claim many more, and drawing it would take all the memory there is. */
const MOST_PIXELS = 50_000_000;
/** Seconds. The others wait meanwhile. */
const LONGEST_DRAWING = 20;

// What stands in a file is up to its sender: only the common kinds of photos are opened.
sharp.block({ operation: ['VipsForeignLoad'] });
sharp.unblock({
  operation: ['VipsForeignLoadJpeg', 'VipsForeignLoadPng', 'VipsForeignLoadWebp', 'VipsForeignLoadNsgif'],
});

const readNumber = (instruction: string, name: string): number | undefined => {
  const digits = new RegExp(`[,/]${name}_(\\d{1,5})(?=[,/]|$)`).exec(instruction)?.[1];
  return digits ? Math.min(Math.max(Number(digits), 1), LARGEST_SIDE) : undefined;
};

let lastCopy: Promise<unknown> = Promise.resolve();

/** null where nothing is asked for, and for what can't be drawn: the original must do then. Never enlarges. */
export async function resizeImage(read: () => Uint8Array, instruction: string): Promise<Picture | null> {
  const width = readNumber(instruction, 'w');
  const height = readNumber(instruction, 'h');
  if (!instruction.startsWith('image/resize,') || !(width ?? height)) return null;
  const quality = Math.min(readNumber(instruction, 'q') ?? 80, 100);

  const draw = () =>
    sharp(read(), { limitInputPixels: MOST_PIXELS })
      // Turned upright first: the copy no longer says how the camera was held.
      .autoOrient()
      .resize({ width, height, fit: 'inside', withoutEnlargement: true })
      .webp({ quality })
      .timeout({ seconds: LONGEST_DRAWING })
      .toBuffer();
  // One after another: together they are no faster, and take the memory of all.
  const copy = lastCopy.then(draw).catch(() => null);
  lastCopy = copy;
  const drawn = await copy;
  return drawn && { type: 'image/webp', content: new Uint8Array(drawn) };
}
