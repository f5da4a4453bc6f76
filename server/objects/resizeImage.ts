// Smaller copies of pictures, as the end of an image's address asks for them:
// "x-oss-process=image/resize,w_300,m_lfit/quality,q_80".
import sharp from 'sharp';

export interface Picture {
  type: string;
  content: Uint8Array<ArrayBuffer>;
}

const LARGEST_SIDE = 4096;

// No camera makes these. What stands in such a file is up to its sender, and drawing it may take for ever.
sharp.block({ operation: ['VipsForeignLoadSvg'] });

const readNumber = (instruction: string, name: string): number | undefined => {
  const digits = new RegExp(`[,/]${name}_(\\d{1,5})(?=[,/]|$)`).exec(instruction)?.[1];
  return digits ? Math.min(Math.max(Number(digits), 1), LARGEST_SIDE) : undefined;
};

/** null where nothing is asked for, and for what is no picture: the original must do then. Never enlarges. */
export async function resizeImage(content: Uint8Array, instruction: string): Promise<Picture | null> {
  const width = readNumber(instruction, 'w');
  const height = readNumber(instruction, 'h');
  if (!instruction.startsWith('image/resize,') || !(width ?? height)) return null;
  const quality = Math.min(readNumber(instruction, 'q') ?? 80, 100);
  try {
    // Turned upright first: the copy no longer says how the camera was held.
    const image = sharp(content)
      .autoOrient()
      .resize({ width, height, fit: 'inside', withoutEnlargement: true });
    return { type: 'image/webp', content: new Uint8Array(await image.webp({ quality }).toBuffer()) };
  } catch {
    return null;
  }
}
