// From a finished painting to a file: on paper, and small enough for a phone.
import sharp from 'sharp';
import { random } from './noise.ts';
import type { Painting } from './Painting.ts';

const MOST_BYTES = 150_000;

const ease = (share: number) => share * share * (3 - 2 * share);

/** Soft spots of one size in pixels, -1 to 1, one value for each pixel. */
function spots(columns: number, rows: number, size: number, seed: number): Float32Array {
  const next = random(seed);
  const across = Math.ceil(columns / size) + 2;
  const heights = Float32Array.from({ length: across * (Math.ceil(rows / size) + 2) }, () => next() * 2 - 1);
  const field = new Float32Array(columns * rows);
  for (let y = 0, at = 0; y < rows; y++) {
    const row = Math.floor(y / size);
    const down = ease(y / size - row);
    for (let x = 0; x < columns; x++, at++) {
      const column = Math.floor(x / size);
      const right = ease(x / size - column);
      const corner = row * across + column;
      const upper = heights[corner]! * (1 - right) + heights[corner + 1]! * right;
      const lower = heights[corner + across]! * (1 - right) + heights[corner + across + 1]! * right;
      field[at] = upper * (1 - down) + lower * down;
    }
  }
  return field;
}

/**
 * The uneven tone of handmade paper hides the steps of soft colours. A detailed painting needs less of it: paper and quality
 * give way until the file is small enough.
 */
export async function toWebp(painting: Painting): Promise<Buffer> {
  const { columns, rows, night } = painting;
  const pixels = painting.toPixels();
  const fields = [70, 18, 5].map((size, seed) => spots(columns, rows, size, seed + 1));
  const next = random(9);
  const grain = Float32Array.from({ length: columns * rows }, () => next() + next() - 1);
  for (let round = 0; ; round++) {
    const strength = (night ? 1.4 : 2) * 0.85 ** round;
    const data = Buffer.alloc(pixels.length);
    for (let pixel = 0, at = 0; pixel < grain.length; pixel++) {
      const spot = 0.75 * fields[0]![pixel]! + 0.75 * fields[1]![pixel]! + fields[2]![pixel]!;
      const light = grain[pixel]! + strength * spot;
      for (let channel = 0; channel < 3; channel++, at++) {
        data[at] = Math.min(255, Math.max(0, Math.round(pixels[at]! + light)));
      }
    }
    const raw = { width: columns, height: rows, channels: 3 } as const;
    const file = await sharp(data, { raw })
      .webp({ quality: 91 - 3 * round, effort: 4 })
      .toBuffer();
    if (file.length <= MOST_BYTES) return file;
  }
}
