// When the dark one of a user's two themes applies.

/** "solar" from sunset until sunrise, "schedule" between two clock times, "auto" with the system. */
export type ThemeMode = 'light' | 'dark' | 'auto' | 'solar' | 'schedule';

const OTHER_MODES: readonly string[] = ['dark', 'auto', 'solar', 'schedule'] satisfies ThemeMode[];

const isOtherMode = (text: string): text is ThemeMode => OTHER_MODES.includes(text);

/** Anything that is no mode reads as "light". */
export const coerceThemeMode = (stored: string | null | undefined): ThemeMode =>
  stored && isOtherMode(stored) ? stored : 'light';

export const isTimeFollowingThemeMode = (mode: ThemeMode): boolean => mode === 'solar' || mode === 'schedule';

export const needsBothThemeSlots = (mode: ThemeMode): boolean =>
  mode === 'auto' || isTimeFollowingThemeMode(mode);
