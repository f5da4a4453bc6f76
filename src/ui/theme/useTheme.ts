// Follows the user's theme for as long as the calling component is there, and keeps the screen in its colours.
import { autorun } from 'mobx';
import { useLayoutEffect, useMemo } from 'react';
import type { User } from '#core/schema/User.ts';
import { useDatabase } from '#platform/objectdb/useDatabase.ts';
import { ActiveTheme } from './ActiveTheme.ts';
import { applyTheme } from './applyTheme.ts';
import { THEME_MAIN } from './palettes.ts';
import { makeThemeI } from './ThemeRecord.ts';

/** The same object for the same user: only what reads its `record` renders again after a switch. */
export function useTheme(user: User | null): ActiveTheme {
  const database = useDatabase();
  const theme = useMemo(() => new ActiveTheme(database, user), [database, user]);
  useLayoutEffect(() => {
    const stopFollowing = theme.start();
    const stopPainting = autorun(() => applyTheme(theme.record));
    return () => {
      stopPainting();
      stopFollowing();
      applyTheme(makeThemeI(THEME_MAIN));
    };
  }, [theme]);
  return theme;
}
