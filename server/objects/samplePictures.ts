// Pictures for test data and screenshots: quiet hills under a wide sky, another view for each name.
import { createHash } from 'node:crypto';
import sharp from 'sharp';

const WIDTH = 800;
const HEIGHT = 600;
/**
 * Each hill takes one byte at 3 + hill and one at 8 + hill of a 16-byte digest, so more than eight
 * hills would read past its end. With a single hill the colour step would divide 0 by 0.
 */
const HILLS = 4;

type Colour = readonly [red: number, green: number, blue: number];

interface Palette {
  top: Colour;
  horizon: Colour;
  far: Colour;
  near: Colour;
}

const PALETTES: readonly Palette[] = [
  { top: [142, 186, 214], horizon: [250, 232, 210], far: [158, 186, 190], near: [62, 98, 92] },
  { top: [240, 170, 140], horizon: [255, 226, 190], far: [205, 150, 150], near: [96, 66, 92] },
  { top: [120, 150, 200], horizon: [240, 214, 224], far: [160, 160, 200], near: [58, 70, 118] },
  { top: [172, 212, 204], horizon: [252, 244, 216], far: [172, 204, 172], near: [74, 118, 82] },
  { top: [200, 190, 220], horizon: [255, 232, 214], far: [196, 172, 190], near: [112, 84, 104] },
];

/**
 * A share of 0 gives the first colour and 1 the second. Nothing is rounded or clamped here, so
 * callers keep the share within 0 and 1.
 */
const mix = (from: Colour, to: Colour, share: number): Colour =>
  [0, 1, 2].map((part) => from[part]! + (to[part]! - from[part]!) * share) as unknown as Colour;

/** null: the key names no such picture. */
export const sampleNameOf = (key: string): string | null =>
  /^sample\/([a-z]{1,12}\d{1,6})\.png$/.exec(key)?.[1] ?? null;

/**
 * Everything that varies comes from the digest of the name, so the same name draws the same
 * picture again.
 */
export function drawSample(name: string): Promise<Uint8Array> {
  const numbers = createHash('md5').update(name).digest();
  const { top, horizon, far, near } = PALETTES[numbers[0]! % PALETTES.length]!;
  // The centre lies between 150 and 660 across and between 120 and 247.5 down, so the whole disc
  // stays inside the frame.
  const sun = { x: 150 + numbers[1]! * 2, y: 120 + numbers[2]! / 2, radius: 38 };
  const hills = Array.from({ length: HILLS }, (_, hill) => ({
    colour: mix(far, near, hill / (HILLS - 1)),
    // Counted in pixels from the top, so larger means lower. The waves add at most 38 either way:
    // the first hill's edge stays between 252 and 328, the fourth's between 477 and 553.
    height: (x: number) =>
      290 +
      hill * 75 +
      26 * Math.sin(x / (110 + hill * 25) + numbers[3 + hill]!) +
      12 * Math.sin(x / 47 + numbers[8 + hill]!),
  }));

  const pixels = new Uint8Array(WIDTH * HEIGHT * 3);
  for (let x = 0; x < WIDTH; x++) {
    const edges = hills.map(({ height }) => height(x));
    for (let y = 0; y < HEIGHT; y++) {
      // Later hills stand nearer and cover earlier ones, so the last match wins. Above all edges
      // this is -1, which finds no hill and leaves the sky.
      const hill = edges.findLastIndex((edge) => y >= edge);
      const isSun = Math.hypot(x - sun.x, y - sun.y) < sun.radius;
      const sky = mix(top, horizon, Math.min(y / 340, 1));
      const colour = hills[hill]?.colour ?? (isSun ? mix(sky, [255, 252, 240], 0.8) : sky);
      pixels.set(colour, (y * WIDTH + x) * 3);
    }
  }
  return sharp(pixels, { raw: { width: WIDTH, height: HEIGHT, channels: 3 } })
    .png()
    .toBuffer();
}
