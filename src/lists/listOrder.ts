// The order of lists, and of the sub-lists of one list: by keys that a drag writes. A list that was never dragged has the
// time of its creation as its key, so that new ones come last.
import { toDate } from '#core/dates/day.ts';
import { queryEasyTaskListDoc, updateEasyTaskListDoc } from '#core/records/taskListDocs.ts';
import type { TaskCategory } from '#core/schema/TaskCategory.ts';
import { currentOwner } from '#core/shared/SharedCommon.ts';
import type { DropSortResult } from '#tasklist/drag/sortHomeTasks.ts';

/** A list or its plain copy. */
interface Ordered {
  readonly sorted: number | null;
  readonly createdAt: Date | string | null;
}

export const getSortedFromTaskList = ({ sorted, createdAt }: Ordered): number => sorted ?? timeOf(createdAt);

export const taskListSort = (a: Ordered, b: Ordered): number =>
  getSortedFromTaskList(a) - getSortedFromTaskList(b) || timeOf(a.createdAt) - timeOf(b.createdAt);

const timeOf = (date: Date | string | null): number => (date ? toDate(date).getTime() : 0);

/**
 * Puts a dropped list in its new place. `onFail` is called with the reason for the user when it is gone; then nothing was
 * written.
 */
export function updateTaskListSorted(
  { isUpper, draggerItem, changeItems, crossItems }: DropSortResult,
  onFail: (failed: true, message: string) => void,
): void {
  const dragged = draggerItem.type === 'task' ? queryEasyTaskListDoc(draggerItem.id) : null;
  if (!dragged) {
    onFail(true, '拖拽失败');
    return;
  }
  // Both nearest first, seen from the new place.
  const beyond = presentLists(isUpper ? changeItems.toReversed() : changeItems);
  const passed = presentLists(isUpper ? crossItems : crossItems.toReversed());
  const [neighbour] = beyond.length > 0 ? beyond : passed;
  if (!neighbour) return;
  const step = isUpper ? -1 : 1;
  const key = getSortedFromTaskList(neighbour) + step;
  currentOwner().realm.write(() => {
    updateEasyTaskListDoc(dragged, { sorted: key });
    // The whole side makes room, so that the distances between its lists stay as they are.
    for (const list of beyond)
      updateEasyTaskListDoc(list, { sorted: getSortedFromTaskList(list) + 2 * step });
  });
}

/** A sync may have deleted some since the drag began. */
const presentLists = (items: DropSortResult['changeItems']): TaskCategory[] =>
  items.flatMap(({ id }) => queryEasyTaskListDoc(id) ?? []);
