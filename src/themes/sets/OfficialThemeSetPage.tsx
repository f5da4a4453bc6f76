// All official pairs.
import { MARGIN_16 } from '#core/constants.ts';
import { useSafeAreaStore } from '#core/screen/useSafeAreaStore.ts';
import { BaseStore } from '#services/BaseStore.ts';
import { rootNavigation } from '#services/RootRoutes.ts';
import { screenObserver } from '#services/screenObserver.tsx';
import css from './OfficialThemeSetPage.module.css';
import { ThemeSetSection } from './ThemeSetSection.tsx';
import { ALL_SETS, useThemeSets } from './useThemeSets.ts';

/**
 * Without onPressMore the section drops its header and shows the whole list as a grid. A press
 * passes on only the id, and the preview page finds the pair by it.
 */
export const OfficialThemeSetPage = screenObserver(
  BaseStore,
  function OfficialThemeSetPage() {
    // undefined until the answer is there, which the section shows as waiting cards.
    const sets = useThemeSets(ALL_SETS);
    const insetBottom = useSafeAreaStore(({ bottom }) => bottom);
    return (
      <div className={`scroller ${css.page}`} style={{ paddingBottom: insetBottom + MARGIN_16 }}>
        <ThemeSetSection
          items={sets}
          columns={2}
          onPress={({ _id }) => rootNavigation.navigate('ThemeSetPreviewPage', { setId: _id })}
        />
      </div>
    );
  },
  { navProps: { title: '官方套装' } },
);
