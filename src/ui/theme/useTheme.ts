// The user's theme, and one of those that they stored.
import { autorun } from 'mobx';
import { useLayoutEffect, useMemo } from 'react';
import { Theme } from '#core/schema/Theme.ts';
import type { User } from '#core/schema/User.ts';
import { useQuery } from '#core/screen/useQuery.ts';
import { useDatabase } from '#platform/objectdb/useDatabase.ts';
import { ActiveTheme } from './ActiveTheme.ts';
import { applyTheme } from './applyTheme.ts';
import { THEME_MAIN } from './palettes.ts';
import { makeThemeI, toThemeRecord, type ThemeRecord } from './ThemeRecord.ts';

/**
 * Followed for as long as the calling component is there, and the screen kept in its colours. The same object for the same
 * user: only what reads its `record` renders again after a switch.
 */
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

/** Null for an empty or unknown id and for a deleted theme. */
/** As the settings show it in the slot that names it. */
export function useThemeById(id: string | null | undefined): ThemeRecord | null {
  const themes = useQuery(Theme);
  return useMemo(() => {
    const theme = themes.items.find(({ _id }) => _id === id);
    return theme ? toThemeRecord(theme) : null;
  }, [themes, id]);
}
