// Brings what the system draws around the app into the colours of the theme.
import type { Preference } from '#core/schema/Preference.ts';
import { device } from '#platform/device/device.ts';
import { coerceThemeMode } from '#ui/theme/ThemeMode.ts';
import type { ThemeRecord } from '#ui/theme/ThemeRecord.ts';

export function followTheme({ isDark, colors }: ThemeRecord, preference: Preference | null): void {
  const followsSystem = coerceThemeMode(preference?.themeMode) === 'auto' && preference?.darkThemeId;
  const scheme = isDark ? 'dark' : 'light';
  if (followsSystem) device.appearance.override(null);
  else if (device.appearance.current() !== scheme) device.appearance.override(scheme);
  document.querySelector('meta[name="theme-color"]')?.setAttribute('content', colors.bg);
  // The next start begins in this colour: see `public/firstColor.js`.
  localStorage.setItem('LAST_BACKGROUND', colors.bg);
}
