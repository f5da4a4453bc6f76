// The user's lists as cards on a page of their own.
import { MARGIN_16 } from '#core/constants.ts';
import type { Plain } from '#core/records/plainData.ts';
import { useSafeAreaStore } from '#core/screen/useSafeAreaStore.ts';
import type { TaskCategory } from '#core/schema/TaskCategory.ts';
import { BaseStore } from '#services/BaseStore.ts';
import { rootNavigation } from '#services/RootRoutes.ts';
import { screenObserver } from '#services/screenObserver.tsx';
import { DraggableList } from '#tasklist/drag/DraggableList.tsx';
import { makePositionInfoFromTaskCategoryDrawer } from '#tasklist/drag/positionInfo.ts';
import { BottomDraggableBox } from '#ui/controls/BottomDraggableBox.tsx';
import { EmptyView } from '#ui/controls/EmptyView.tsx';
import { PaneSizeProvider, usePaneSize } from '#ui/controls/PaneSizeProvider.tsx';
import { toAddCategoryList } from './listFlows.ts';
import { showToastSuccess } from '#ui/overlays/showToast.ts';
import { deleteListService } from './listCalls.ts';
import { updateTaskListSorted } from './listOrder.ts';
import { useMainCategoryList } from './listQueries.ts';
import { ListCard } from './ListSwipeRow.tsx';
import css from './TaskCategoryListPage.module.css';

/**
 * The provider has to be around the button, which reads the pane's height from it; that is why the
 * content and the button are components of their own.
 */
export const TaskCategoryListPage = screenObserver(
  BaseStore,
  () => (
    <PaneSizeProvider className={css.page}>
      <CategoryListContent />
      <AddButton />
    </PaneSizeProvider>
  ),
  { navProps: { title: '我的清单' } },
);

/** Layout pixels. */
const ROOM_BELOW = 30;
/**
 * Both distances grow by the safe area's inset: with an inset of 34, the list ends in 64 pixels of
 * padding and the button gets a `bottom` of 114.
 */
const ROOM_BELOW_BUTTON = 80;

/**
 * The order of the cards is the query's, and a drop goes straight to `updateTaskListSorted`; no
 * copy of the order is kept here. With no lists, the empty view starts the same flow as the
 * button.
 */
function CategoryListContent() {
  const insetBottom = useSafeAreaStore(({ bottom }) => bottom);
  return (
    <DraggableList
      items={useMainCategoryList()}
      getInfo={makePositionInfoFromTaskCategoryDrawer}
      renderRow={renderList}
      onDrop={updateTaskListSorted}
      marginSide={MARGIN_16}
      paddingBottom={ROOM_BELOW + insetBottom}
      ListEmptyComponent={<EmptyView height="100%" tips="点击添加清单" onPress={toAddCategoryList} />}
    />
  );
}

/**
 * The pane's height goes to the box along with its distance from the bottom.
 */
function AddButton() {
  const { height } = usePaneSize();
  const insetBottom = useSafeAreaStore(({ bottom }) => bottom);
  return (
    <BottomDraggableBox
      height={height}
      bottom={ROOM_BELOW_BUTTON + insetBottom}
      accessibilityLabel="添加清单"
      onPress={toAddCategoryList}
    />
  );
}

type List = Plain<TaskCategory>;

/**
 * A lifted card is told to be shut, so that its swipe actions don't stay open while it is dragged.
 */
const renderList = (item: List, isLifted: boolean) => <TaskListCell item={item} isLifted={isLifted} />;

const TaskListCell = ({ item, isLifted }: { item: List; isLifted: boolean }) => (
  <ListCard
    list={item}
    isShut={isLifted}
    onPress={() => rootNavigation.navigate('TaskCategoryDetailPage', { eid: item._id })}
    onDelete={() => void deleteList(item._id)}
  />
);

/** The card goes with the next sync. */
async function deleteList(eid: string): Promise<void> {
  // By now the user has confirmed in the dialog that `ListSwipeRow` opens. The toast waits for the
  // service to report success, and nothing here takes the card away.
  const { success } = await deleteListService({ eid });
  if (success) showToastSuccess({ text1: '已删除清单' });
}
