// Which component shows which page of the drawer. A page keeps the band of the tab bar free by itself.
import type { ComponentType } from 'react';
import { HomeDrawerType, type HomeDrawerPage } from '#core/constants.ts';
import { useSafeAreaStore } from '#core/useSafeAreaStore.ts';
import { NotYetBuilt } from '#shell/navigation/UnbuiltPage.tsx';
import { HomeNavBar } from '#shell/services/home/HomeNavBar.tsx';
import { CollectionBoxContent } from './CollectionBoxContent.tsx';
import css from './HomePage.module.css';

/** Stands where a page is still to be built. */
function UnbuiltHomePage() {
  const tabBarHeight = useSafeAreaStore((store) => store.tabBarHeight);
  return (
    <div className={css.pane} style={{ paddingBottom: tabBarHeight }}>
      <HomeNavBar />
      <NotYetBuilt />
    </div>
  );
}

export const homePages: Record<HomeDrawerType, ComponentType<{ page: HomeDrawerPage }>> = {
  // The inbox's tasks, until the schedule's day tabs are there.
  [HomeDrawerType.today]: () => <CollectionBoxContent title="日程" />,
  [HomeDrawerType.collection]: () => <CollectionBoxContent />,
  [HomeDrawerType.category]: UnbuiltHomePage,
  [HomeDrawerType.eisenhower]: UnbuiltHomePage,
  [HomeDrawerType.anniversary]: UnbuiltHomePage,
  [HomeDrawerType.diary]: UnbuiltHomePage,
};
