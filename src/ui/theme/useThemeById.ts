// One stored theme, as the settings show it in the slot that names it.
import { useMemo } from 'react';
import { Theme } from '#core/schema/Theme.ts';
import { useQuery } from '#core/screen/useQuery.ts';
import { toThemeRecord, type ThemeRecord } from './ThemeRecord.ts';

/** Null for an empty or unknown id and for a deleted theme. */
export function useThemeById(id: string | null | undefined): ThemeRecord | null {
  const themes = useQuery(Theme);
  return useMemo(() => {
    const theme = themes.items.find(({ _id }) => _id === id);
    return theme ? toThemeRecord(theme) : null;
  }, [themes, id]);
}
