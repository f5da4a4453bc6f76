// The sub-lists of a list: made, renamed, deleted, and put in order by finger.
import type { Plain } from '#core/records/plainData.ts';
import { useSafeAreaStore } from '#core/screen/useSafeAreaStore.ts';
import type { TaskCategory } from '#core/schema/TaskCategory.ts';
import { deleteListService, syncLists } from '#lists/listCalls.ts';
import { updateTaskListSorted } from '#lists/listOrder.ts';
import { useSubTaskList } from '#lists/listQueries.ts';
import { ListCard } from '#lists/ListSwipeRow.tsx';
import { MARGIN_16 } from '#core/constants.ts';
import { DraggableList } from '#tasklist/drag/DraggableList.tsx';
import { makePositionInfoFromTaskCategory } from '#tasklist/drag/positionInfo.ts';
import { EmptyView } from '#ui/controls/EmptyView.tsx';
import { toAddSubCategoryList, toModifyCategoryList } from '#lists/listFlows.ts';
import { HeaderModal } from '#ui/overlays/HeaderModal.tsx';
import { Loading } from '#ui/overlays/Loading.tsx';
import { showToastSuccess } from '#ui/overlays/showToast.ts';

/**
 * The new sub-list needs no callback here: it is written to the local database, and the live query
 * of the view below picks it up.
 */
export const GroupManagerHeader = ({ eid }: { eid: string }) => (
  <HeaderModal title="子类管理" right="新建子类" onPressRight={() => toAddSubCategoryList({ _id: eid })} />
);

/** `height`: of the room below the header. */
export function GroupManagerView({ eid, height }: { eid: string; height: number }) {
  // Added to the bottom padding of the rows, so that the last one can be scrolled clear of what
  // the system covers.
  const insetBottom = useSafeAreaStore(({ bottom }) => bottom);
  // The rows are plain copies from a live query. A drop hands over such copies, and
  // updateTaskListSorted looks the lists up again by id before it writes their keys; the query
  // then delivers the new order.
  return (
    <div style={{ height }}>
      <DraggableList
        items={useSubTaskList(eid)}
        getInfo={makePositionInfoFromTaskCategory}
        renderRow={renderSubGroup}
        onDrop={updateTaskListSorted}
        marginSide={MARGIN_16}
        paddingBottom={MARGIN_16 + insetBottom}
        ListEmptyComponent={
          <EmptyView height="100%" tips="没有子类" onPress={() => toAddSubCategoryList({ _id: eid })} />
        }
      />
    </div>
  );
}

type SubList = Plain<TaskCategory>;

/**
 * Kept outside the component so that it is the same function on every render; an inline arrow
 * would be a new one each time.
 */
const renderSubGroup = (item: SubList, isLifted: boolean) => <SubGroupItem item={item} isLifted={isLifted} />;

/**
 * The card is shut while a finger holds it lifted. A press opens the rename sheet with the title
 * as it is in this copy, and that title is also what the sheet compares the typed text with.
 */
const SubGroupItem = ({ item, isLifted }: { item: SubList; isLifted: boolean }) => (
  <ListCard
    list={item}
    isShut={isLifted}
    onPress={() => toModifyCategoryList(item)}
    onDelete={() => void deleteSubList(item._id)}
  />
);

/** Its tasks stay in the list. */
async function deleteSubList(eid: string): Promise<void> {
  // Nothing is removed from the local database in this function: the deletion is a call, and the
  // sync after it brings the result here. When the call fails, it ends without a success message
  // or a sync.
  const { success } = await deleteListService({ eid });
  if (!success) return;
  // Shown as soon as the call has succeeded, without waiting for the sync.
  showToastSuccess({ text1: '已删除' });
  Loading.show();
  await syncLists();
  Loading.hide();
}
