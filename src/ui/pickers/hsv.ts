// Colours as the colour picker sees them: hue, saturation, brightness.
import { contrast, fromHsl, type Rgb, toHsl } from '#ui/theme/color.ts';

export interface Hsv {
  /** Degrees. */
  h: number;
  /** Percent. */
  s: number;
  v: number;
}

export function hsvToRgb({ h, s, v }: Hsv): Rgb {
  const l = v * (1 - s / 200);
  const range = Math.min(l, 100 - l);
  return fromHsl({ h, s: range === 0 ? 0 : (100 * (v - l)) / range, l });
}

export function rgbToHsv(color: Rgb): Hsv {
  const { h, s, l } = toHsl(color);
  const v = l + (s / 100) * Math.min(l, 100 - l);
  return { h, s: v === 0 ? 0 : 200 * (1 - l / v), v };
}

/** WCAG contrast, 1 to 21, with two decimals. */
export function contrastRatioFromHsv(a: Hsv, b: Hsv): number {
  return Math.round(contrast(hsvToRgb(a), hsvToRgb(b)) * 100) / 100;
}
