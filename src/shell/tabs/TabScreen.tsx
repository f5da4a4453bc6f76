// The lowest page of the main stack: the four tabs with their bar, and the detail panel beside them.
import { useLayoutEffect, useState } from 'react';
import { safeAreaStore } from '#core/screen/safeAreaStore.ts';
import { Shared } from '#core/shared/Shared.ts';
import { useLayer } from '#platform/screen/layers/layers.ts';
import { TabNavigator } from '#platform/screen/navigation/TabNavigator.tsx';
import { FIRST_PAGE_MAP, type FirstPage } from '#settings/FIRST_PAGE_MAP.ts';
import type { TabRoutes } from '#services/RootRoutes.ts';
import { useWindowClass } from '#ui/controls/useWindowClass.ts';
import { BesidePanel, DetailPanel } from './DetailPanel.tsx';
import { NavRail } from './NavRail.tsx';
import type { MainTabs } from './tabPresses.ts';
import { tabs } from './tabs.tsx';
import css from './TabScreen.module.css';
import { VKTabbar } from './VKTabbar.tsx';

const isFirstPage = (name: string | null | undefined): name is FirstPage =>
  Object.hasOwn(FIRST_PAGE_MAP, name ?? '');

/** From any other tab "back" leads to the one with which the app starts. Before the pages: what is open in them closes first. */
function BackToFirstTab({ names, index, select, first }: MainTabs & { first: keyof TabRoutes }) {
  useLayer(names[index] !== first, () => select(first));
  return null;
}

export function TabScreen() {
  const { isWide } = useWindowClass();
  // A changed setting counts from the next start on.
  const [initial] = useState(() => {
    const chosen = Shared.perference?.firstPage;
    return isFirstPage(chosen) ? chosen : 'Home';
  });
  useLayoutEffect(() => safeAreaStore.setTabBarAtSide(isWide), [isWide]);
  return (
    <div className={css.row}>
      <BesidePanel>
        <TabNavigator<TabRoutes> screens={tabs} initial={initial}>
          {({ pages, ...bar }) => (
            // The pages keep their place whichever bar there is, so a window that changes its width keeps them.
            <>
              <BackToFirstTab {...bar} first={initial} />
              {isWide && <NavRail {...bar} />}
              {pages}
              {!isWide && <VKTabbar {...bar} />}
            </>
          )}
        </TabNavigator>
      </BesidePanel>
      <DetailPanel />
    </div>
  );
}
