// The palettes that the app carries in its code. They are shared: copy one before changing a colour.
import type { ThemeColors } from '#core/ports.ts';
import { generateDarkTheme, generateLightTheme } from './generateTheme.ts';

export const THEME_MAIN = generateLightTheme('#FA4778');
export const THEME_PINK = generateLightTheme('#E56883');
export const THEME_BLUE = generateLightTheme('#3F55EC');
export const THEME_ORIGIN = generateLightTheme('#42D08E');
export const THEME_YELLOW = generateLightTheme('#FFC600');
export const THEME_PURPLE = generateLightTheme('#BE7CFF');
export const THEME_MAIN_DARK = generateDarkTheme('#FA4778');

/** Palettes by the number that a user record holds. */
export const THEME_MAP: ReadonlyMap<number, ThemeColors> = new Map([
  [1000, THEME_MAIN],
  [1001, THEME_PINK],
  [1002, THEME_BLUE],
  [1003, THEME_ORIGIN],
  [1004, THEME_YELLOW],
  [1005, THEME_PURPLE],
]);

const THEME_DARK_MAP: ReadonlyMap<number, ThemeColors> = new Map([[1000, THEME_MAIN_DARK]]);

/** No number or an unknown one gives the main palette. */
export const getPalette = (themeId: number | null, isDark: boolean): ThemeColors =>
  (isDark ? THEME_DARK_MAP : THEME_MAP).get(themeId ?? 0) ?? (isDark ? THEME_MAIN_DARK : THEME_MAIN);
