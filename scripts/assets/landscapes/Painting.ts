// One picture while it is painted. Places are in units, of which every format holds a million: the same small thing has the same
// size on a phone and in a wide window.
import sharp from 'sharp';
import { clamp, fromRgb, Ink, toRgb } from './colors.ts';

export interface Format {
  /** Pixels. */
  width: number;
  height: number;
}

/** Sets the ink for a place and gives back how much of it covers what is there, 0 to 1. */
type Stroke = (x: number, y: number, ink: Ink) => number;

const lightnessOfRgb = new Map<number, readonly [number, number, number]>();
function fromPixel(red: number, green: number, blue: number) {
  const key = (red << 16) | (green << 8) | blue;
  let color = lightnessOfRgb.get(key);
  if (!color) lightnessOfRgb.set(key, (color = fromRgb(red, green, blue)));
  return color;
}

export class Painting {
  readonly night: boolean;
  /** Units. */
  readonly width: number;
  readonly height: number;
  readonly columns: number;
  readonly rows: number;
  /** Pixels in a unit. */
  readonly scale: number;
  readonly l: Float32Array;
  readonly a: Float32Array;
  readonly b: Float32Array;

  constructor({ width, height }: Format, night: boolean) {
    this.night = night;
    this.columns = width;
    this.rows = height;
    this.scale = Math.sqrt(width * height) / 1000;
    this.width = width / this.scale;
    this.height = height / this.scale;
    this.l = new Float32Array(width * height);
    this.a = new Float32Array(width * height);
    this.b = new Float32Array(width * height);
  }

  /** Chooses by format: each is composed anew. */
  pick<T>(phone: T, tablet: T, wide: T): T {
    if (this.width > this.height) return wide;
    return this.height / this.width > 1.8 ? phone : tablet;
  }

  by<T>(day: T, night: T): T {
    return this.night ? night : day;
  }

  /** Everywhere, or between two heights. */
  paint(stroke: Stroke, top = 0, bottom = this.height): void {
    const { columns, rows, scale, l, a, b } = this;
    const ink = new Ink();
    const last = Math.min(rows, Math.ceil(bottom * scale));
    for (let row = Math.max(0, Math.floor(top * scale)); row < last; row++) {
      const y = (row + 0.5) / scale;
      for (let column = 0, at = row * columns; column < columns; column++, at++) {
        const cover = stroke((column + 0.5) / scale, y, ink);
        if (cover <= 0) continue;
        l[at]! += (ink.l - l[at]!) * cover;
        a[at]! += (ink.a - a[at]!) * cover;
        b[at]! += (ink.b - b[at]!) * cover;
      }
    }
  }

  /** Everything below a line; the stroke gets the depth under it. */
  paintBelow(
    line: (x: number) => number,
    stroke: (x: number, y: number, depth: number, ink: Ink) => number,
  ): void {
    const { columns, rows, scale, l, a, b } = this;
    const ink = new Ink();
    const tops = Float32Array.from({ length: columns }, (_, column) => line((column + 0.5) / scale));
    const highest = tops.reduce((high, top) => Math.min(high, top), Infinity);
    for (let row = Math.max(0, Math.floor(highest * scale) - 1); row < rows; row++) {
      const y = (row + 0.5) / scale;
      for (let column = 0, at = row * columns; column < columns; column++, at++) {
        const depth = y - tops[column]!;
        const edge = depth * scale + 0.5;
        if (edge <= 0) continue;
        const cover = stroke((column + 0.5) / scale, y, Math.max(0, depth), ink) * Math.min(1, edge);
        l[at]! += (ink.l - l[at]!) * cover;
        a[at]! += (ink.a - a[at]!) * cover;
        b[at]! += (ink.b - b[at]!) * cover;
      }
    }
  }

  /** Shapes that are easier drawn than calculated, as the inside of an SVG in units. */
  async draw(shapes: string, cover = 1): Promise<void> {
    const { columns, rows, width, height, l, a, b } = this;
    const svg = `<svg xmlns="http://www.w3.org/2000/svg" width="${columns}" height="${rows}" viewBox="0 0 ${width} ${height}" preserveAspectRatio="none">${shapes}</svg>`;
    const pixels = await sharp(Buffer.from(svg), { limitInputPixels: false }).ensureAlpha().raw().toBuffer();
    for (let at = 0, from = 0; at < l.length; at++, from += 4) {
      const alpha = pixels[from + 3]!;
      if (alpha === 0) continue;
      const [lightness, green, blue] = fromPixel(pixels[from]!, pixels[from + 1]!, pixels[from + 2]!);
      const share = (alpha / 255) * cover;
      l[at]! += (lightness - l[at]!) * share;
      a[at]! += (green - a[at]!) * share;
      b[at]! += (blue - b[at]!) * share;
    }
  }

  /** Red, green and blue, 0 to 255 and not rounded. */
  toPixels(): Float32Array {
    const { l, a, b } = this;
    const pixels = new Float32Array(l.length * 3);
    for (let at = 0; at < l.length; at++) toRgb(clamp(l[at]!), a[at]!, b[at]!, pixels, at * 3);
    return pixels;
  }
}
