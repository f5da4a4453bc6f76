// The first tab, and the pages that the drawer chooses between.
import { observer } from 'mobx-react-lite';
import { useLayoutEffect, type ComponentType } from 'react';
import { HomeDrawerType, type HomeDrawerPage } from '#core/constants.ts';
import { TodayTaskListTabs } from '#home/days/TodayTaskListTabs.tsx';
import { HomeEisenhower } from '#home/quadrants/HomeEisenhower.tsx';
import { TaskCategoryDetailScene } from '#lists/detail/TaskCategoryDetailScene.tsx';
import type { ScreenProps } from '#platform/screen/navigation/ScreenTable.ts';
import { useIsFocusedNew } from '#platform/screen/navigation/useNavigation.ts';
import { BaseStore } from '#services/BaseStore.ts';
import { BatchEditProvider } from '#services/home/BatchEditProvider.tsx';
import { useDrawerContext } from '#services/home/DrawerStore.ts';
import type { TabRoutes } from '#services/RootRoutes.ts';
import { onDemand } from '#services/onDemand.tsx';
import { screenObserver } from '#services/screenObserver.tsx';
import { PaneSizeProvider } from '#ui/controls/PaneSizeProvider.tsx';
import { CollectionBoxContent } from './CollectionBoxContent.tsx';
import css from './HomePage.module.css';

/**
 * Reads no drawer state itself; HomeContent does, so a change of page draws that part alone.
 * HomeContent and homePages are constants declared further down, which works because they are
 * first read at render, when the whole module has run.
 */
export const HomePage = screenObserver<BaseStore, ScreenProps<TabRoutes, 'Home'>>(
  BaseStore,
  () => (
    <PaneSizeProvider className={css.pane}>
      <HomeContent />
    </PaneSizeProvider>
  ),
  { isRoot: true },
);

/** Only while it is in front can a finger pull the drawer in. */
const HomeContent = observer(function HomeContent() {
  const drawer = useDrawerContext();
  const isFocused = useIsFocusedNew();
  // A layout effect, so that the swipe is switched before the browser paints the change of focus.
  // The arrow passes on what setSwipeEnabled returns, and React takes that as the cleanup: it must
  // be nothing or a function.
  useLayoutEffect(() => drawer.setSwipeEnabled(isFocused), [drawer, isFocused]);
  const { drawerType, listId } = drawer;
  const Page = homePages[drawerType.type];
  // A new key makes React mount the page afresh. All lists share the type category, so with the
  // type alone as key, going from one list to another would keep the first one's state; listId
  // tells them apart. Pages without a listId fall back to their type.
  return <Page key={listId ?? drawerType.type} page={drawerType} />;
});

/**
 * For this type the page's data must hold the list's id: String would turn a missing one into the
 * text "undefined". The comparison with true makes a missing flag a plain false.
 */
const ListPage = ({ page: { data, initShowActionModal } }: { page: HomeDrawerPage }) => (
  <TaskCategoryDetailScene eid={String(data)} initShowActionModal={initShowActionModal === true} isHome />
);

/**
 * Made once for the module. Made during a render, it would be a new component type each time, and
 * React would throw away the page's state.
 */
const AnniversaryScene = onDemand(
  async () => (await import('#diary/anniversaries/AnniversaryScene.tsx')).AnniversaryScene,
);

const DiaryListScene = onDemand(async () => (await import('#diary/list/DiaryListScene.tsx')).DiaryListScene);

/** A page keeps the band of the tab bar free by itself. */
const homePages: Record<HomeDrawerType, ComponentType<{ page: HomeDrawerPage }>> = {
  // These small components are created once with the table, so their identity holds from render to
  // render and the page isn't mounted anew. The Record type demands an entry for each
  // HomeDrawerType, so a new type won't compile until it has a page.
  [HomeDrawerType.today]: () => (
    <BatchEditProvider>
      <TodayTaskListTabs />
    </BatchEditProvider>
  ),
  [HomeDrawerType.collection]: () => <CollectionBoxContent />,
  [HomeDrawerType.category]: ListPage,
  [HomeDrawerType.eisenhower]: HomeEisenhower,
  // Wrapped to pass the fixed isHome; the page object that HomeContent hands over is not used
  // here.
  [HomeDrawerType.anniversary]: () => <AnniversaryScene isHome />,
  [HomeDrawerType.diary]: () => <DiaryListScene isHome />,
};
