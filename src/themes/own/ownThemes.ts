// The themes that the user made, and the way to another one.
import { useMemo } from 'react';
import { checkSignIn } from '#account/checkSignIn.ts';
import { activeObjects } from '#core/records/recordLayer.ts';
import { Theme } from '#core/schema/Theme.ts';
import { useQuery } from '#core/screen/useQuery.ts';
import { currentOwner } from '#core/shared/SharedCommon.ts';
import { rootNavigation, type ThemeToClone } from '#services/RootRoutes.ts';
import { useUser } from '#services/useStores.ts';
import { MAX_USES_THEME } from '#sync/storage/uploadUsage.ts';
import { showToastError } from '#ui/overlays/showToast.ts';
import { type ThemeRecord, toThemeRecord } from '#ui/theme/ThemeRecord.ts';

export function useOwnThemes(): ThemeRecord[] {
  const user = useUser();
  const themes = useQuery(Theme);
  return useMemo(() => themes.filtered('createdBy == $0', user).items.map(toThemeRecord), [themes, user]);
}

/** The themes are counted when the handler is called, not when it is made. */
function checkThemeUsage(action: () => void): () => void {
  return () => {
    const { realm, user } = currentOwner();
    const count = activeObjects(realm, Theme).filtered('createdBy == $0', user).items.length;
    if (count < MAX_USES_THEME) action();
    else showToastError({ text1: `已达到最大主题数:${MAX_USES_THEME}` });
  };
}

/** The editor with a new theme, for whoever may have another one. */
export const startNewTheme = (cloneFrom?: ThemeToClone): void =>
  checkSignIn(checkThemeUsage(() => rootNavigation.navigate('CustomThemePage', { cloneFrom })))();
