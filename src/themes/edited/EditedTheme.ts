// A theme that is shown or changed without being the active one, and the names of its colours.
import type { ThemeColors } from '#core/ports.ts';
import { parseHex } from '#ui/theme/color.ts';
import type { ThemeRecord } from '#ui/theme/ThemeRecord.ts';

export type ColorRole = keyof ThemeColors;

/** Roles that it lacks show as those of the active theme. */
export interface EditedTheme extends Omit<
  ThemeRecord,
  'colors' | 'createdBy' | 'docStatus' | 'softDeletedAt'
> {
  colors: Partial<ThemeColors>;
}

/** As users read them. */
const COLOR_NAMES: Readonly<Record<ColorRole, string>> = {
  main: '主题色',
  tips: '提示强调色',
  tips2: '次要中性色',
  bg: '背景一',
  bgStrong: '强调色',
  bgSecondary: '背景二',
  bgTertiary: '背景三',
  card: '卡片色',
  lightGray: '五级',
  midGray: '四级',
  gray: '三级',
  placeholder: '占位色',
  warn: '辅助3',
  title: '一级',
  subTitle: '二级',
};

export const getColorName = (role: ColorRole): string => COLOR_NAMES[role];

/** What a user may type: no alpha. */
export const isValidHexColor = (text: string): boolean => /^#(?:[\da-f]{3}|[\da-f]{6})$/i.test(text);

/** Fills in the roles that older themes lack. */
export function vaildColorComplite(colors: Partial<ThemeColors>): Partial<ThemeColors> {
  const { lightGray, midGray, bg, bgSecondary, bgTertiary, tips2 } = colors;
  return {
    ...colors,
    lightGray: lightGray || '#E0E0E0',
    midGray: midGray || '#a0a0a0',
    bgSecondary: bgSecondary || bg,
    bgTertiary: bgTertiary || bg,
    tips2: tips2 || '#778899',
  };
}

/** `fallback` gives the colours that are missing, or that nobody can read. */
export function completeColors(colors: Partial<ThemeColors>, fallback: ThemeColors): ThemeColors {
  const own = Object.entries(colors).filter(([, color]) => color && parseHex(color));
  return { ...fallback, ...Object.fromEntries(own) };
}
