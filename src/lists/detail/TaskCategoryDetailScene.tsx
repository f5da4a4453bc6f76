// One list: its tasks on pages, all together and by sub-list, with the two sheets that manage it.
import { useEffect } from 'react';
import { HomeDrawerType, MARGIN_8 } from '#core/constants.ts';
import { useSafeAreaStore } from '#core/screen/useSafeAreaStore.ts';
import { askForMembers } from '#lists/listCalls.ts';
import { usePureTaskList, useSubTaskList } from '#lists/listQueries.ts';
import { SubListModals, useSubModalRefs } from '#lists/manage/SubListModals.tsx';
import { useNavigation } from '#platform/screen/navigation/useNavigation.ts';
import { TabPager } from '#platform/screen/pagers/TabPager.tsx';
import { BatchEditProvider } from '#services/home/BatchEditProvider.tsx';
import { useDrawerContext } from '#services/home/DrawerStore.ts';
import { NavBarBatchEdit } from '#services/home/NavBarBatchEdit.tsx';
import { NavBar } from '#services/NavBar.tsx';
import { TaskListScene } from '#tasklist/sections/TaskListScene.tsx';
import { EmptyView } from '#ui/controls/EmptyView.tsx';
import { toAddSubCategoryList } from '#lists/listFlows.ts';
import { OpenListRightView } from './OpenListRightView.tsx';
import { SubListTabBar } from './SubListTabBar.tsx';
import { ADD_BUTTON, makeRoutes, TASKCATEGORY_ALL, UNCATEGORIZED, useShownRoute } from './subListRoutes.ts';
import css from './TaskCategoryDetailScene.module.css';

interface TaskCategoryDetailSceneProps {
  eid: string;
  /** A page of the home tab, over which the app's tab bar floats; else one that was opened over others. */
  isHome?: boolean;
  /** Opens the manage-list sheet each time it becomes true. */
  initShowActionModal?: boolean;
}

export function TaskCategoryDetailScene(props: TaskCategoryDetailSceneProps) {
  const { eid, isHome = false } = props;
  // Runs again only for another eid. It posts nothing if the device already knows a member of the
  // list, and the page is drawn without waiting for the answer.
  useEffect(() => askForMembers(eid), [eid]);
  const { pureTaskList: list } = usePureTaskList(eid);
  // Looked up at each render, so a list that goes while it is on show ends up here too. The home
  // tab has no page to go back to and turns to another one instead.
  if (!list) return isHome ? <LeaveForToday /> : <MissingPage />;
  // The pages are a component of their own, so their hooks, with the state of the chosen page, run
  // only while there is a list, and the title is a plain string there.
  return (
    <BatchEditProvider>
      <ListPages {...props} title={list.title} />
    </BatchEditProvider>
  );
}

/** The list was deleted, or its member removed, while it was on show. */
function LeaveForToday() {
  const drawer = useDrawerContext();
  // The drawer's page is changed in an effect, since a render must not write to state that other
  // components read. The empty view fills the moment until then.
  useEffect(() => drawer.setDrawerType({ type: HomeDrawerType.today }), [drawer]);
  return <EmptyView />;
}

function MissingPage() {
  const navigation = useNavigation();
  return (
    <>
      <NavBar title="" />
      <EmptyView height="100%" tips="页面错误!" onPress={() => navigation.goBack()} />
    </>
  );
}

/** Height that the tabs take, with the room around them. */
const LIST_TABBAR_HEIGHT = 44;

function ListPages({
  eid,
  title,
  isHome = false,
  initShowActionModal,
}: TaskCategoryDetailSceneProps & { title: string }) {
  const drawer = useDrawerContext();
  const modalRefs = useSubModalRefs();
  const tabBarHeight = useSafeAreaStore((store) => store.tabBarHeight);
  const isTabBarAtSide = useSafeAreaStore((store) => store.tabBarAtSide);
  // Two sub-lists A and B give five routes: all at 0, uncategorized at 1, A at 2, B at 3 and the
  // add page at 4. Tabs and pager both go by these places, so they must get the same array.
  const routes = makeRoutes(useSubTaskList(eid));
  const { index, select, selectNew } = useShownRoute(routes);
  // The new sub-list's id may arrive before its route does. selectNew keeps the id until a render
  // finds it among the routes.
  const add = () => toAddSubCategoryList({ _id: eid }, selectNew);

  const renderPage = (page: number) => {
    const { key } = routes[page]!;
    // In the home tab the app's tab bar and the list's own tabs both cover the end of a page: a
    // tabBarHeight of 50 gives 50 + 44 = 94.
    const bottomInset = isHome ? tabBarHeight + LIST_TABBAR_HEIGHT : 0;
    // The pager gets a key for every route, the last one included, so that page needs content of
    // its own. A press on it does the same as its tab.
    if (key === ADD_BUTTON) {
      return <EmptyView height={`calc(100% - ${bottomInset}px)`} tips="点击添加新分类" onPress={add} />;
    }
    // Neither fixed key is an id, so both pass null as subEid, and isAll alone tells the two pages
    // apart.
    const isSubList = key !== TASKCATEGORY_ALL && key !== UNCATEGORIZED;
    return (
      <TaskListScene
        eid={eid}
        subEid={isSubList ? key : null}
        isAll={key === TASKCATEGORY_ALL}
        isActive={page === index}
        bottomInset={bottomInset}
      />
    );
  };
  // The sheet is reached through its ref when the item is pressed; while nothing is mounted there,
  // the press does nothing.
  const menu = () => (
    <OpenListRightView
      eid={eid}
      onPressMore={() => void modalRefs.categoryActionModalRef.current?.present()}
    />
  );
  // A tab hands over its key, which is looked up in the same routes that drew it, so a place is
  // found. The request to show the sheet is cleared once it is shown, because it opens only when
  // the prop turns true again.
  return (
    <>
      {isHome ? (
        <NavBarBatchEdit title={title} renderRightView={menu} />
      ) : (
        <NavBar title={title} renderRightView={menu} />
      )}
      <div className={css.pages}>
        <TabPager
          pageKeys={routes.map(({ key }) => key)}
          index={index}
          onIndexChange={select}
          renderPage={renderPage}
        />
      </div>
      <SubListTabBar
        navigationState={{ index, routes }}
        jumpTo={(key) => select(routes.findIndex((route) => route.key === key))}
        onPressAdd={add}
        className={isHome ? css.floating : css.below}
        // Over the app's tab bar there is room enough.
        style={isHome ? { bottom: tabBarHeight + (isTabBarAtSide ? MARGIN_8 : 0) } : undefined}
      />
      <SubListModals
        eid={eid}
        modalRefs={modalRefs}
        initShowActionModal={initShowActionModal}
        onActionModalShown={() => drawer.clearInitShowActionModal()}
      />
    </>
  );
}
