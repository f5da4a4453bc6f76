// The five modes as users read them, and what each of them needs.
import type { Changes } from '#core/records/recordLayer.ts';
import type { Preference } from '#core/schema/Preference.ts';
import { needsBothThemeSlots, type ThemeMode } from '#ui/theme/ThemeMode.ts';
import type { ThemeRecord } from '#ui/theme/ThemeRecord.ts';
import {
  DEFAULT_THEME_DARK_AT,
  DEFAULT_THEME_LIGHT_AT,
  formatSolarTodayDesc,
  normalizeHm,
} from '#ui/theme/themeSchedule.ts';

export const THEME_MODE_LABEL: Readonly<Record<ThemeMode, string>> = {
  light: '浅色',
  dark: '深色',
  auto: '跟随系统',
  solar: '自然',
  schedule: '定时',
};

interface ThemeModeOption {
  key: ThemeMode;
  label: string;
  desc: string;
}

export function getThemeModeOptions(
  lightAt = DEFAULT_THEME_LIGHT_AT,
  darkAt = DEFAULT_THEME_DARK_AT,
): ThemeModeOption[] {
  const descriptions: Record<ThemeMode, string> = {
    light: '始终使用浅色主题',
    dark: '始终使用深色主题',
    auto: '手机切到深色模式时，自动换成你设置的深色主题',
    solar: `按当地日出日落切换。${formatSolarTodayDesc()}`,
    schedule: `每天 ${lightAt} 用浅色，${darkAt} 换成深色主题`,
  };
  return (Object.keys(descriptions) as ThemeMode[]).map((key) => ({
    key,
    label: THEME_MODE_LABEL[key],
    desc: descriptions[key],
  }));
}

type Slots = Pick<Preference, 'themeId' | 'darkThemeId'>;

/** Why the user can't have this mode yet; null when both slots serve it. A theme that has not arrived counts as there. */
export function findMissingTheme(
  mode: ThemeMode,
  { themeId, darkThemeId }: Slots,
  lightTheme: Pick<ThemeRecord, 'isDark'> | null,
): { title: string; detail: string } | null {
  const needsBoth = needsBothThemeSlots(mode);
  const holdsDark = lightTheme?.isDark === true;
  if ((mode === 'light' || needsBoth) && (!themeId || holdsDark)) {
    const reason = holdsDark ? '当前浅色槽里是一份深色主题。' : '';
    return { title: '还没有设置浅色主题', detail: `${reason}请先在下方选一个浅色，或选一套装。` };
  }
  if ((mode === 'dark' || needsBoth) && !darkThemeId) {
    return { title: '还没有设置深色主题', detail: '请先在下方选一个深色，或选一套装。' };
  }
  return null;
}

/** Two clock times belong to "schedule"; those that are missing or make no sense are stored as shown. */
export const modeChanges = (
  themeMode: ThemeMode,
  { themeLightAt, themeDarkAt }: Pick<Preference, 'themeLightAt' | 'themeDarkAt'>,
): Changes<Preference> =>
  themeMode === 'schedule'
    ? {
        themeMode,
        themeLightAt: normalizeHm(themeLightAt, DEFAULT_THEME_LIGHT_AT),
        themeDarkAt: normalizeHm(themeDarkAt, DEFAULT_THEME_DARK_AT),
      }
    : { themeMode };
