// Colours that controls need besides those of a theme, worked out from it.
import type { ThemeColors } from '#core/ports.ts';
import { contrast, fromHsl, parseHex, toHex, toHsl, withAlpha, type Rgb } from './color.ts';
import type { ThemeRecord } from './ThemeRecord.ts';

export type FillLevel = 'primary' | 'secondary' | 'tertiary' | 'quaternary';

/** What a theme's derived colours follow from. */
export type Surface = Pick<ThemeRecord, 'colors' | 'isDark' | 'cardOpacity'>;

const LIGHT_FILLS = { primary: 0.2, secondary: 0.16, tertiary: 0.12, quaternary: 0.08 };
const DARK_FILLS = { primary: 0.36, secondary: 0.32, tertiary: 0.24, quaternary: 0.18 };
const ACCENT_FILLS = { primary: 0.22, secondary: 0.12, tertiary: 0.06, quaternary: 0.04 };

const NEUTRAL_BASE = '#787880';
const LIGHT_FILL_SATURATION = 28;

const cardAlpha = ({ cardOpacity }: Surface): number => (cardOpacity ?? 80) / 100;

function lightFillBase(main: string): string {
  const color = parseHex(main);
  if (!color) return NEUTRAL_BASE;
  const { h, s, l } = toHsl(color);
  return s > LIGHT_FILL_SATURATION ? toHex(fromHsl({ h, s: LIGHT_FILL_SATURATION, l })) : main;
}

/** A neutral tint for what lies on a card; stronger on a see-through card, where it would get lost. */
export function makeFillColor(theme: Surface, level: FillLevel = 'tertiary'): string {
  const alpha = (theme.isDark ? DARK_FILLS : LIGHT_FILLS)[level];
  const opacity = cardAlpha(theme);
  const raised = opacity < 1 ? Math.min(theme.isDark ? 0.5 : 0.28, alpha / Math.max(opacity, 0.45)) : alpha;
  return withAlpha(theme.isDark ? NEUTRAL_BASE : lightFillBase(theme.colors.main), raised);
}

export const makeAccentFillColor = (theme: Surface, level: FillLevel = 'secondary'): string =>
  withAlpha(theme.colors.main, ACCENT_FILLS[level]);

export const makeCardOpacityColor = (theme: Surface): string =>
  withAlpha(theme.colors.card, Math.min(1, cardAlpha(theme)));

/**
 * Some accents are too light for white text on them, or for text in them on a card. WCAG asks this much of large or semibold
 * text and of icons.
 */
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
export function mainAsText({ main, bg, card }: ThemeColors): string {
  const color = parseHex(main);
  const grounds = [bg, card].map(parseHex).filter((ground) => ground !== null);
  if (!color || isReadable(color, grounds)) return main;
  const { h, s, l } = toHsl(color);
  for (let step = 1; step <= 100; step++) {
    const tones = [Math.max(0, l - step), Math.min(100, l + step)].map((l) => toHex(fromHsl({ h, s, l })));
    const readable = tones.find((tone) => isReadable(parseHex(tone) ?? color, grounds));
    if (readable) return readable;
  }
  return main;
}
