// A theme as screens read it: plain data, whether it is stored or built in.
import type { ThemeColors } from '#core/ports.ts';
import { toJSONPure, type Plain } from '#core/records/plainData.ts';
import type { Theme } from '#core/schema/Theme.ts';
import { parseHex, toHex } from './color.ts';
import { THEME_MAIN, THEME_MAIN_DARK } from './palettes.ts';

export interface ThemeRecord {
  /** Empty for a built-in theme. */
  _id: string;
  title: string | null;
  type: string;
  colors: ThemeColors;
  isDark: boolean | null;
  /** Addresses of the wallpapers; without the first there is none. */
  phoneImg: string | null;
  padImg: string | null;
  padLandImg: string | null;
  webImg: string | null;
  /** Per cent, 80 when missing, as is `imgOpacity`. */
  cardOpacity: number | null;
  imgOpacity: number | null;
  createdBy: Plain<Theme['createdBy']>;
  isBlur: boolean | null;
  /** Strength in per cent; it goes before `isBlur`, which stands for the full strength. */
  imgBlur: number | null;
  docStatus: number | null;
  softDeletedAt: string | null;
}

export const makeThemeI = (colors: ThemeColors, isDark = false): ThemeRecord => ({
  _id: '',
  title: '',
  type: 'custom',
  colors,
  isDark: isDark || null,
  phoneImg: '',
  padImg: '',
  padLandImg: '',
  webImg: '',
  cardOpacity: 80,
  imgOpacity: 80,
  createdBy: null,
  isBlur: null,
  imgBlur: null,
  docStatus: null,
  softDeletedAt: null,
});

/**
 * Themes come from other people too. A colour is written so that a browser reads it; for what is none, the main palette fills
 * in, else a screen would be without ink.
 */
function completePalette(colors: Partial<ThemeColors>, isDark: boolean): ThemeColors {
  const palette = { ...(isDark ? THEME_MAIN_DARK : THEME_MAIN) };
  for (const role of Object.keys(palette) as (keyof ThemeColors)[]) {
    const color = parseHex(String(colors[role]));
    if (color) palette[role] = toHex(color);
  }
  return palette;
}

/** Detached from the database, so that holding it never touches a deleted record. */
export const toThemeRecord = (theme: Theme): ThemeRecord => ({
  ...toJSONPure(theme),
  colors: completePalette(theme.colors, theme.isDark === true),
});
