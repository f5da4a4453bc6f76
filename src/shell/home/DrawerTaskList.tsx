// The rows that choose what the home tab shows. In the sidebar of a wide window the other tabs stand among them.
import { observer } from 'mobx-react-lite';
import { HomeDrawerType } from '#core/constants.ts';
import { activeObjects } from '#core/records/recordLayer.ts';
import { Task } from '#core/schema/Task.ts';
import { currentOwner } from '#core/shared/SharedCommon.ts';
import { useSafeAreaStore } from '#core/screen/useSafeAreaStore.ts';
import { DrawerCell, useDrawerSidebar } from '#shell/services/home/DrawerCell.tsx';
import { useDrawerContext } from '#shell/services/home/DrawerStore.ts';
import { useStores } from '#shell/services/useStores.ts';
import { TaskQuery } from '#tasks/queries/TaskQuery.ts';
import css from './DrawerTaskList.module.css';

/** Tasks that take so long to draw that the closing drawer would stutter. */
const LARGE_INBOX = 200;

/**
 * Counts the current user's inbox among the active tasks anew at each call, so the answer fits the
 * moment of the press and no count is held between presses. The limit itself is large already: 200
 * tasks give true, 199 give false.
 */
function isInboxLarge(): boolean {
  const { realm, user } = currentOwner();
  return TaskQuery.collection(activeObjects(realm, Task), user).length >= LARGE_INBOX;
}

/**
 * Without a sidebar around it, useDrawerSidebar gives nothing: the tab rows and their divider drop
 * out, and the drawer's type alone decides which row is marked. As an observer it draws again when
 * the chosen type or a feature switch changes.
 */
export const DrawerTaskList = observer(function DrawerTaskList() {
  const drawer = useDrawerContext();
  const sidebar = useDrawerSidebar();
  const { featureConfigStore } = useStores();
  const insetBottom = useSafeAreaStore(({ bottom }) => bottom);

  // Builds the row of one type. In a sidebar that isn't active no row is marked, not even the one
  // whose type the drawer holds; outside a sidebar the fallback true leaves the choice to the
  // type.
  const row = (type: HomeDrawerType, title: string) => (
    <DrawerCell
      title={title}
      testID={`drawer-${type}`}
      isSelected={drawer.drawerType.type === type && (sidebar?.active ?? true)}
      onPress={() => {
        // The inbox counts on both sides, as the page being left and as the one being opened, so
        // this has to be read before setDrawerType replaces the current type.
        const isInboxConcerned = [type, drawer.drawerType.type].includes(HomeDrawerType.collection);
        // The count runs only if the inbox is concerned. From today to diary, immediate is true
        // without counting; from an inbox of 250 tasks to diary it is false, and with 150 tasks it
        // is true again.
        drawer.setDrawerType({ type }, { immediate: !isInboxConcerned || !isInboxLarge() });
        // Closes the drawer even if the pressed row was the selected one already.
        drawer.setShowDrawer(false);
        sidebar?.onSelect();
      }}
    />
  );
  // The schedule stands above the tab rows and the other pages below the divider. The bottom inset
  // is padding inside the scroller, so the last row can be scrolled clear of the screen's edge.
  return (
    <nav className={`scroller ${css.list}`} style={{ paddingBottom: insetBottom }}>
      {row(HomeDrawerType.today, '日程')}
      {sidebar && (
        <>
          {sidebar.renderTabRows()}
          <hr className={css.divider} />
        </>
      )}
      {row(HomeDrawerType.collection, '收集箱')}
      {featureConfigStore.showEisenhowerInDrawer && row(HomeDrawerType.eisenhower, '四象限')}
      {featureConfigStore.showAnniversaryInDrawer && row(HomeDrawerType.anniversary, '纪念日')}
      {row(HomeDrawerType.diary, '日记')}
    </nav>
  );
});
