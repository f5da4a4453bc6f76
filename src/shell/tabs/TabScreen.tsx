// The lowest page of the main stack: the four tabs with their bar, and the detail panel beside them.
import { useLayoutEffect, useState } from 'react';
import { safeAreaStore } from '#core/screen/safeAreaStore.ts';
import { Shared } from '#core/shared/Shared.ts';
import { TabNavigator } from '#platform/screen/navigation/TabNavigator.tsx';
import { FIRST_PAGE_MAP, type FirstPage } from '#settings/FIRST_PAGE_MAP.ts';
import type { TabRoutes } from '#shell/services/RootRoutes.ts';
import { useWindowClass } from '#ui/controls/useWindowClass.ts';
import { DetailPanel } from './DetailPanel.tsx';
import { NavRail } from './NavRail.tsx';
import { tabs } from './tabs.tsx';
import css from './TabScreen.module.css';
import { VKTabbar } from './VKTabbar.tsx';

const isFirstPage = (name: string | null | undefined): name is FirstPage =>
  Object.hasOwn(FIRST_PAGE_MAP, name ?? '');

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
      <TabNavigator<TabRoutes> screens={tabs} initial={initial}>
        {({ pages, ...bar }) => (
          // The pages keep their place whichever bar there is, so a window that changes its width keeps them.
          <>
            {isWide && <NavRail {...bar} />}
            {pages}
            {!isWide && <VKTabbar {...bar} />}
          </>
        )}
      </TabNavigator>
      <DetailPanel />
    </div>
  );
}
