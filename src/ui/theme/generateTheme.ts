// Makes a whole palette from one main colour: tints of its hue for the grounds, fixed neutrals for the rest.
import type { ThemeColors } from '#core/ports.ts';
import { fromHsl, parseHex, toHex, toHsl } from './color.ts';

/** The colour of the same hue whose luma (0 to 255) is closest to the target; a text that is no colour stays. */
function toneAtY(color: string, targetLuma: number, maxSaturation: number): string {
  const parsed = parseHex(color);
  if (!parsed) return color;
  const { h, s } = toHsl(parsed);
  const saturation = Math.min(s, maxSaturation);
  let low = 0;
  let high = 100;
  let closest = Infinity;
  let tone = color;
  for (let round = 0; round < 28; round++) {
    const middle = (low + high) / 2;
    const candidate = fromHsl({ h, s: saturation, l: middle });
    const luma = 0.2126 * candidate.r + 0.7152 * candidate.g + 0.0722 * candidate.b;
    const distance = Math.abs(luma - targetLuma);
    if (distance < closest) {
      closest = distance;
      tone = toHex(candidate);
    }
    if (luma < targetLuma) low = middle;
    else high = middle;
  }
  return tone;
}

export function generateLightTheme(main: string): ThemeColors {
  const bg = toneAtY(main, 246, 80);
  return {
    main,
    tips: '#EB982D',
    tips2: '#778899',
    bg,
    bgSecondary: bg,
    bgTertiary: toneAtY(main, 232, 80),
    bgStrong: toneAtY(main, 190, 72),
    card: '#FFFFFF',
    lightGray: '#E5E5EA',
    midGray: '#C7C7CC',
    gray: '#AEAEB2',
    placeholder: '#778899',
    warn: '#E34D59',
    title: '#333333',
    subTitle: '#666666',
  };
}

export const generateDarkTheme = (main: string): ThemeColors => ({
  main,
  tips: '#EB982D',
  tips2: '#778899',
  bg: toneAtY(main, 12, 40),
  bgSecondary: '#1C1C1E',
  bgTertiary: toneAtY(main, 65, 32),
  bgStrong: toneAtY(main, 78, 55),
  card: '#2C2C2E',
  lightGray: '#38383D',
  midGray: '#4D4D52',
  gray: '#5F5F63',
  placeholder: '#AEB4C2',
  warn: '#E34D59',
  title: '#CCCCCC',
  subTitle: '#999999',
});
