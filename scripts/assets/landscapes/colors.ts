// Colours that mix as paint does: all drawings are made in OKLab, where halfway between two colours is what the eye expects.

/** Lightness 0 to 1, then green to red and blue to yellow. */
export type Color = readonly [number, number, number];

/** Lightness 0 to 1, chroma 0 to about 0.2, hue in degrees: 30 red, 90 yellow, 150 green, 230 blue, 310 violet. */
export function ok(lightness: number, chroma: number, hue: number): Color {
  const angle = (hue * Math.PI) / 180;
  return [lightness, chroma * Math.cos(angle), chroma * Math.sin(angle)];
}

export const clamp = (value: number, low = 0, high = 1): number => Math.min(high, Math.max(low, value));
export const lerp = (from: number, to: number, share: number): number => from + (to - from) * share;

/** 0 up to `from`, 1 beyond `to`, soft at both ends; `from` may be the larger one. */
export function smooth(from: number, to: number, value: number): number {
  const share = clamp((value - from) / (to - from));
  return share * share * (3 - 2 * share);
}

const mix = (from: Color, to: Color, share: number): Color => [
  lerp(from[0], to[0], share),
  lerp(from[1], to[1], share),
  lerp(from[2], to[2], share),
];

const STEPS = 512;

/** Colours between stops, looked up fast. */
export type Ramp = Float32Array;

/** A stop is [place, colour]; the first stands at 0 and the last at 1. */
export function ramp(...stops: readonly (readonly [number, Color])[]): Ramp {
  const table = new Float32Array((STEPS + 1) * 3);
  for (let step = 0; step <= STEPS; step++) {
    const place = step / STEPS;
    const next = Math.max(
      1,
      stops.findIndex(([at]) => at >= place),
    );
    const [[from, a], [to, b]] = [stops[next - 1]!, stops[next]!];
    const share = (place - from) / (to - from);
    // Halfway between a straight run, whose corners show, and one that rests at each stop
    table.set(mix(a, b, (share + smooth(0, 1, share)) / 2), step * 3);
  }
  return table;
}

/** The colour that is about to be painted. One for the whole picture: a new object for each pixel would take minutes. */
export class Ink {
  l = 0;
  a = 0;
  b = 0;

  set([l, a, b]: Color): this {
    this.l = l;
    this.a = a;
    this.b = b;
    return this;
  }

  from(table: Ramp, place: number): this {
    const at = Math.round(clamp(place) * STEPS) * 3;
    this.l = table[at]!;
    this.a = table[at + 1]!;
    this.b = table[at + 2]!;
    return this;
  }

  mix([l, a, b]: Color, share: number): this {
    this.l += (l - this.l) * share;
    this.a += (a - this.a) * share;
    this.b += (b - this.b) * share;
    return this;
  }

  blend(table: Ramp, place: number, share: number): this {
    const at = Math.round(clamp(place) * STEPS) * 3;
    this.l += (table[at]! - this.l) * share;
    this.a += (table[at + 1]! - this.a) * share;
    this.b += (table[at + 2]! - this.b) * share;
    return this;
  }

  /** Lighter or, below 0, darker. */
  lift(amount: number): this {
    this.l += amount;
    return this;
  }
}

const toLinear = Float64Array.from({ length: 256 }, (_, value) => {
  const c = value / 255;
  return c <= 0.04045 ? c / 12.92 : ((c + 0.055) / 1.055) ** 2.4;
});

export function fromRgb(red: number, green: number, blue: number): Color {
  const [r, g, b] = [toLinear[red]!, toLinear[green]!, toLinear[blue]!];
  const l = Math.cbrt(0.4122214708 * r + 0.5363325363 * g + 0.0514459929 * b);
  const m = Math.cbrt(0.2119034982 * r + 0.6806995451 * g + 0.1073969566 * b);
  const s = Math.cbrt(0.0883024619 * r + 0.2817188376 * g + 0.6299787005 * b);
  return [
    0.2104542553 * l + 0.793617785 * m - 0.0040720468 * s,
    1.9779984951 * l - 2.428592205 * m + 0.4505937099 * s,
    0.0259040371 * l + 0.7827717662 * m - 0.808675766 * s,
  ];
}

const GAMMA_STEPS = 8192;
const fromLinear = Float32Array.from({ length: GAMMA_STEPS + 1 }, (_, step) => {
  const c = step / GAMMA_STEPS;
  return 255 * (c <= 0.0031308 ? 12.92 * c : 1.055 * c ** (1 / 2.4) - 0.055);
});
const toByte = (linear: number): number => fromLinear[Math.round(clamp(linear) * GAMMA_STEPS)]!;

/** Writes red, green and blue, 0 to 255 and not rounded, to three places of `target`. */
export function toRgb(lightness: number, a: number, b: number, target: Float32Array, at: number): void {
  const l = (lightness + 0.3963377774 * a + 0.2158037573 * b) ** 3;
  const m = (lightness - 0.1055613458 * a - 0.0638541728 * b) ** 3;
  const s = (lightness - 0.0894841775 * a - 1.291485548 * b) ** 3;
  target[at] = toByte(4.0767416621 * l - 3.3077115913 * m + 0.2309699292 * s);
  target[at + 1] = toByte(-1.2684380046 * l + 2.6097574011 * m - 0.3413193965 * s);
  target[at + 2] = toByte(-0.0041960863 * l - 0.7034186147 * m + 1.707614701 * s);
}

/** For shapes that are drawn as SVG. */
export function toHex([l, a, b]: Color): string {
  const rgb = new Float32Array(3);
  toRgb(l, a, b, rgb, 0);
  return `#${Array.from(rgb, (value) => Math.round(value).toString(16).padStart(2, '0')).join('')}`;
}
