// What a press on one of the drawer's rows does.
import { HomeDrawerType, type HomeDrawerPage } from '#core/constants.ts';
import { activeObjects } from '#core/records/recordLayer.ts';
import { Task } from '#core/schema/Task.ts';
import { currentOwner } from '#core/shared/SharedCommon.ts';
import { useDrawerSidebar } from '#services/home/DrawerCell.tsx';
import { useDrawerContext } from '#services/home/DrawerStore.ts';
import { TaskQuery } from '#tasks/queries/TaskQuery.ts';

/** Tasks that take so long to draw that the closing drawer would stutter. */
const LARGE_INBOX = 200;

function isInboxLarge(): boolean {
  const { realm, user } = currentOwner();
  return TaskQuery.collection(activeObjects(realm, Task), user).length >= LARGE_INBOX;
}

/** Shows the page in the home tab and closes the drawer. */
export function useChoosePage(): (page: HomeDrawerPage) => void {
  const drawer = useDrawerContext();
  const sidebar = useDrawerSidebar();
  return (page) => {
    const isInboxConcerned = [page.type, drawer.drawerType.type].includes(HomeDrawerType.collection);
    drawer.setDrawerType(page, { immediate: !isInboxConcerned || !isInboxLarge() });
    drawer.setShowDrawer(false);
    sidebar?.onSelect();
  };
}
