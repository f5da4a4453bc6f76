// The accent where it must be read. Some accents are too light for white text on them, or for text in them on a card.
import type { ThemeColors } from '#core/ports.ts';
import { contrast, fromHsl, parseHex, toHex, toHsl, type Rgb } from './color.ts';

/** WCAG asks this much of large or semibold text and of icons. */
const LEAST_CONTRAST = 3;

const WHITE: Rgb = { r: 255, g: 255, b: 255 };

const isReadable = (ink: Rgb, grounds: readonly Rgb[]) =>
  grounds.every((ground) => contrast(ink, ground) >= LEAST_CONTRAST);

/** For text and icons on the accent. */
export function inkOnMain(main: string): string {
  const ground = parseHex(main);
  return !ground || isReadable(WHITE, [ground]) ? '#FFFFFF' : '#333333';
}

/** The accent itself where it can be read on pages and cards, else the nearest tone of its hue that can. */
export function mainAsText({ main, bg, card }: ThemeColors, isDark: boolean): string {
  const color = parseHex(main);
  const grounds = [bg, card].map(parseHex).filter((ground) => ground !== null);
  if (!color || isReadable(color, grounds)) return main;
  const { h, s, l } = toHsl(color);
  for (let step = 1; step <= 100; step++) {
    const tone = toHex(fromHsl({ h, s, l: Math.min(100, Math.max(0, isDark ? l + step : l - step)) }));
    if (isReadable(parseHex(tone) ?? color, grounds)) return tone;
  }
  return main;
}
