// Decides which theme applies: by the user's settings, the system's appearance and the time of day.
import type { Preference } from '#core/schema/Preference.ts';
import type { Theme } from '#core/schema/Theme.ts';
import type { User } from '#core/schema/User.ts';
import type { ColorScheme } from '#platform/device/device.ts';
import { THEME_ORIGIN } from './palettes.ts';
import { coerceThemeMode } from './ThemeMode.ts';
import { makeThemeI, toThemeRecord, type ThemeRecord } from './ThemeRecord.ts';
import { shouldUseDarkByTimeMode } from './themeSchedule.ts';

interface ThemeInputs {
  user: User | null;
  /** Null until the server's record has arrived; then only the system decides. */
  preference: Preference | null;
  system: ColorScheme;
  now: Date;
  findTheme(id: string): Theme | null;
}

function wantsDark(preference: Preference, system: ColorScheme, now: Date): boolean {
  const mode = coerceThemeMode(preference.themeMode);
  if (mode === 'light' || mode === 'dark') return mode === 'dark';
  if (mode === 'auto') return system === 'dark';
  return shouldUseDarkByTimeMode(mode, preference.themeLightAt, preference.themeDarkAt, now);
}

/** Without a dark theme of the user's, the light one stands in at all times. */
function chooseSlot({ preference, system, now }: ThemeInputs): { isDark: boolean; themeId: string | null } {
  if (!preference) return { isDark: system === 'dark', themeId: null };
  const { themeId, darkThemeId } = preference;
  return darkThemeId && wantsDark(preference, system, now)
    ? { isDark: true, themeId: darkThemeId }
    : { isDark: false, themeId };
}

export function resolveTheme(inputs: ThemeInputs): ThemeRecord {
  const { isDark, themeId } = chooseSlot(inputs);
  const stored = themeId ? inputs.findTheme(themeId) : null;
  if (stored) return toThemeRecord(stored);
  if (!inputs.user) return makeThemeI(THEME_ORIGIN);
  return { ...makeThemeI(inputs.user.getTheme(isDark), isDark), cardOpacity: 100, imgOpacity: 100 };
}
