// The built-in palettes, which the theme engine owns.
import { port } from '#platform/port.ts';

/** The fifteen colour roles of a theme. */
export interface ThemeColors {
  main: string;
  tips: string;
  tips2: string;
  bg: string;
  bgSecondary: string;
  bgTertiary: string;
  bgStrong: string;
  card: string;
  lightGray: string;
  midGray: string;
  gray: string;
  placeholder: string;
  warn: string;
  title: string;
  subTitle: string;
}

export const palettes = port<{
  /** The palette of that id, else the main one. */
  getPalette(themeId: number | null, isDark: boolean): ThemeColors;
}>('palettes');
