// The user's lists in the drawer: chosen by a press, put in order by finger.
import { HomeDrawerType } from '#core/constants.ts';
import type { Plain } from '#core/records/plainData.ts';
import type { TaskCategory } from '#core/schema/TaskCategory.ts';
import type { User } from '#core/schema/User.ts';
import { useObserved } from '#core/screen/useObserved.ts';
import { useSafeAreaStore } from '#core/screen/useSafeAreaStore.ts';
import { ListSwipeRow } from '#lists/ListSwipeRow.tsx';
import { deleteListService, syncLists } from '#lists/listCalls.ts';
import { useListUsersFromMembers } from '#lists/listMembers.ts';
import { updateTaskListSorted } from '#lists/listOrder.ts';
import { useMainCategoryList } from '#lists/listQueries.ts';
import { ListUserAvatar } from '#lists/manage/ListUserCell.tsx';
import { DrawerCell, useDrawerSidebar } from '#services/home/DrawerCell.tsx';
import { type DrawerStore, useDrawerContext } from '#services/home/DrawerStore.ts';
import { DraggableList } from '#tasklist/drag/DraggableList.tsx';
import { makePositionInfoFromTaskCategoryDrawer } from '#tasklist/drag/positionInfo.ts';
import { IconFont } from '#ui/icons/IconFont.tsx';
import { toAddCategoryList } from '#lists/listFlows.ts';
import { Loading } from '#ui/overlays/Loading.tsx';
import { showToastSuccess } from '#ui/overlays/showToast.ts';
import css from './DraggerListContainer.module.css';
import { useChoosePage } from './useChoosePage.ts';

type List = Plain<TaskCategory>;

/** Layout pixels. */
const ROOM_BELOW = 30;

/**
 * The row renderers stand outside the component, so they stay the same functions from render to
 * render. The add button is the list's footer: it scrolls with the rows but is no item that could
 * be dragged.
 */
export function DraggerListContainer() {
  // Added to the fixed room, so that the footer can scroll clear of the screen's edge: an inset of
  // 34 makes a padding of 64.
  const insetBottom = useSafeAreaStore(({ bottom }) => bottom);
  return (
    <DraggableList
      items={useMainCategoryList()}
      getInfo={makePositionInfoFromTaskCategoryDrawer}
      renderRow={renderList}
      renderFloating={renderFloating}
      onDrop={updateTaskListSorted}
      marginTop={0}
      paddingBottom={ROOM_BELOW + insetBottom}
      ListFooterComponent={
        <div className={css.add}>
          <DrawerCell
            title="添加"
            onPress={toAddCategoryList}
            renderLeft={() => <IconFont name="icon_add" size={16} />}
          />
        </div>
      }
    />
  );
}

/**
 * A lifted row is also told to be shut, so that dragging and swiping don't mix.
 */
const renderList = (item: List, isLifted: boolean) => (
  <DrawerTaskCategoryCell item={item} isLifted={isLifted} />
);
/**
 * The copy shown during a drag is the bare cell: no swipe row around it, a press that does
 * nothing, and no mark even if its list is the chosen one.
 */
const renderFloating = (item: List) => <DrawerTaskCell item={item} isSelected={false} onPress={() => {}} />;

function DrawerTaskCategoryCell({ item, isLifted }: { item: List; isLifted: boolean }) {
  const drawer = useDrawerContext();
  const sidebar = useDrawerSidebar();
  const choosePage = useChoosePage();
  const isShown = useObserved(() => drawer.listId === item._id);
  // Without a sidebar the chosen list is marked whenever it is shown. With one, the mark also
  // needs the sidebar to be active, the same rule that the fixed rows of the drawer follow.
  return (
    <ListSwipeRow list={item} isShut={isLifted} onDelete={() => void deleteList(item._id, drawer)}>
      <DrawerTaskCell
        item={item}
        isSelected={isShown && (sidebar?.active ?? true)}
        onPress={() => choosePage({ type: HomeDrawerType.category, data: item._id })}
      />
    </ListSwipeRow>
  );
}

interface DrawerTaskCellProps {
  item: List;
  isSelected: boolean;
  onPress: () => void;
}

function DrawerTaskCell({ item, isSelected, onPress }: DrawerTaskCellProps) {
  // No more than one known member leaves the right side of the cell empty.
  const users = useListUsersFromMembers(item._id);
  return (
    <DrawerCell
      title={item.title}
      isSelected={isSelected}
      onPress={onPress}
      renderRight={() => <MutiplyAvatar users={users} />}
    />
  );
}

/**
 * The server deletes first, then the sync brings the result; nothing is removed from the device
 * here. After a failure the list and the drawer's page stay as they are. The shown list is
 * compared only after both waits, so a user who has meanwhile chosen another page is not taken
 * away from it.
 */
async function deleteList(eid: string, drawer: DrawerStore): Promise<void> {
  const { success } = await deleteListService({ eid });
  if (!success) return;
  // Covers the sync alone; the wait for the server's answer before it shows no loading sign.
  Loading.show();
  await syncLists();
  Loading.hide();
  showToastSuccess({ text1: '已删除' });
  // The drawer stays open.
  if (drawer.listId === eid) drawer.setDrawerType({ type: HomeDrawerType.today }, { immediate: true });
}

/**
 * Five users show three faces and +2; exactly three show their faces and no number.
 */
const MOST_FACES = 3;

/** The faces of those who share a list. Nobody shares with themselves: of a single user nothing shows. */
function MutiplyAvatar({ users }: { users: readonly User[] }) {
  if (users.length < 2) return null;
  return (
    <span className={css.faces} aria-hidden>
      {users.slice(0, MOST_FACES).map((user) => (
        <ListUserAvatar key={user._id} user={user} />
      ))}
      {users.length > MOST_FACES && <b>+{users.length - MOST_FACES}</b>}
    </span>
  );
}
