// How the app is dressed: when it is light and when dark, and in which two themes.
import { useRef } from 'react';
import { MARGIN_16 } from '#core/constants.ts';
import { savePreference } from '#core/records/preferenceDocs.ts';
import { Theme } from '#core/schema/Theme.ts';
import { usePref, useQuery } from '#core/screen/useQuery.ts';
import { useSafeAreaStore } from '#core/screen/useSafeAreaStore.ts';
import { BaseStore } from '#services/BaseStore.ts';
import { rootNavigation } from '#services/RootRoutes.ts';
import { screenObserver } from '#services/screenObserver.tsx';
import { useStores } from '#services/useStores.ts';
import { CustomThemeShelf } from '#themes/own/CustomThemeShelf.tsx';
import { ThemeSetSection } from '#themes/sets/ThemeSetSection.tsx';
import { useIsWorn, useThemeSets } from '#themes/sets/useThemeSets.ts';
import { coerceThemeMode, type ThemeMode } from '#ui/theme/ThemeMode.ts';
import { toThemeRecord } from '#ui/theme/ThemeRecord.ts';
import { useThemeById } from '#ui/theme/useTheme.ts';
import { CurrentThemeHero } from './CurrentThemeHero.tsx';
import { PureThemeSection } from './PureThemeSection.tsx';
import css from './SetThemePage.module.css';
import { ThemeModeEntryCard } from './ThemeModeEntryCard.tsx';
import { findMissingTheme, modeChanges } from './themeModes.ts';

/** More than any shelf shows. */
const SHELF_PAGE = 50;

/**
 * Mode, times and theme ids are kept in the preference record and not in local state. A press
 * saves a change with `savePreference`, and the page draws what `usePref` then returns.
 */
export const SetThemePage = screenObserver(
  BaseStore,
  function SetThemePage() {
    const { dialogStore } = useStores();
    const preference = usePref();
    // Before there is a preference, the ids and times are undefined and the page is drawn with
    // empty slots.
    const { themeId, darkThemeId, themeLightAt, themeDarkAt } = preference ?? {};
    const themeMode = coerceThemeMode(preference?.themeMode);
    const lightTheme = useThemeById(themeId);
    const darkTheme = useThemeById(darkThemeId);
    // Strictly true: a theme whose `isDark` is null counts as light, and one that has not arrived
    // raises no warning.
    const holdsDark = lightTheme?.isDark === true;
    const colorThemes = useQuery(Theme).filtered("type == 'pure'").sorted('orderPriority').items;
    // Undefined until the answer comes. Until then `hideSelection` below is false, so a built-in
    // swatch may show as chosen; once a worn pair is found among the sets, the swatches give up
    // their mark.
    const sets = useThemeSets(SHELF_PAGE);
    const isWorn = useIsWorn();
    const insetBottom = useSafeAreaStore(({ bottom }) => bottom);
    const slots = useRef<HTMLDivElement>(null);

    // A mode is saved only when the slots it needs are filled. Otherwise the stored mode stays as
    // it is and a dialog tells what is lacking.
    const chooseMode = (mode: ThemeMode) => {
      // Without a preference there are no slots to judge the mode by, so the press does nothing.
      if (!preference) return;
      const missing = findMissingTheme(mode, preference, lightTheme);
      if (!missing) {
        // `modeChanges` adds the two clock times for "schedule" and leaves them out for the other
        // modes, so times stored earlier are not overwritten.
        savePreference(modeChanges(mode, preference));
        return;
      }
      // `missing` brings the title and the detail. For example, "auto" with a light theme but no
      // dark one asks for a dark theme.
      dialogStore.show({
        ...missing,
        cancelText: '取消',
        onPressCancel: () => {},
        sureText: '去选择',
        // Leads back to the two slots and chooses nothing. The user has to pick the mode again
        // once the slot is filled.
        onPressSure: () => slots.current?.scrollIntoView({ behavior: 'smooth' }),
      });
    };

    // A pressed swatch fills the slot that fits its own `isDark` and leaves the other slot and the
    // mode alone. Someone in mode "light" who presses a dark swatch changes just `darkThemeId`.
    return (
      <div className={`scroller ${css.page}`} style={{ paddingBottom: insetBottom + MARGIN_16 }}>
        <ThemeModeEntryCard
          value={themeMode}
          lightAt={themeLightAt}
          darkAt={themeDarkAt}
          onChange={chooseMode}
          onChangeScheduleTimes={(lightAt, darkAt) =>
            savePreference({ themeLightAt: lightAt, themeDarkAt: darkAt })
          }
        />
        <CurrentThemeHero
          ref={slots}
          lightTheme={holdsDark ? null : lightTheme}
          darkTheme={darkTheme}
          lightWarning={holdsDark ? '当前这份是深色，请换一份浅色' : undefined}
          themeMode={themeMode}
        />
        <PureThemeSection
          lightItems={colorThemes.filter(({ isDark }) => isDark !== true).map(toThemeRecord)}
          darkItems={colorThemes.filter(({ isDark }) => isDark === true).map(toThemeRecord)}
          lightSelectedId={themeId}
          darkSelectedId={darkThemeId}
          onPress={({ _id, isDark }) => savePreference(isDark ? { darkThemeId: _id } : { themeId: _id })}
          hideSelection={sets?.some(isWorn) ?? false}
        />
        <ThemeSetSection
          items={sets}
          columns={3}
          onPress={({ _id }) => rootNavigation.navigate('ThemeSetPreviewPage', { setId: _id })}
          onPressMore={() => rootNavigation.navigate('OfficialThemeSetPage')}
        />
        <CustomThemeShelf />
      </div>
    );
  },
  { navProps: { title: '主题' } },
);
