// The order of lists, and of the sub-lists of one list: by keys that a drag writes. A list that was never dragged has the
// time of its creation as its key, so that new ones come last.
import { toDate } from '#core/dates/day.ts';
import { queryEasyTaskListDoc, updateEasyTaskListDoc } from '#core/records/taskListDocs.ts';
import type { TaskCategory } from '#core/schema/TaskCategory.ts';
import { currentOwner } from '#core/shared/SharedCommon.ts';
import type { DropSortResult } from '#tasklist/drag/sortHomeTasks.ts';
import { isOpenList } from '#tasks/recurring/listMoves.ts';

/** A list or its plain copy. */
interface Ordered {
  readonly sorted: number | null;
  readonly createdAt: Date | string | null;
}

const getSortedFromTaskList = ({ sorted, createdAt }: Ordered): number => sorted ?? timeOf(createdAt);

export const taskListSort = (a: Ordered, b: Ordered): number =>
  getSortedFromTaskList(a) - getSortedFromTaskList(b) || timeOf(a.createdAt) - timeOf(b.createdAt);

const timeOf = (date: Date | string | null): number => (date ? toDate(date).getTime() : 0);

/** Milliseconds, as the keys are, from a list that was dragged to an end to its neighbour: others find room between them. */
const GAP = 1000;

/**
 * Puts a dropped list in its new place. `onFail` is called with the reason for the user when it is gone; then nothing was
 * written.
 */
export function updateTaskListSorted(
  { draggerItem, placement }: DropSortResult<{ readonly _id: string }>,
  onFail: (message: string) => void,
): void {
  const dragged = queryEasyTaskListDoc(draggerItem.id);
  if (!dragged || !placement) {
    onFail('拖拽失败');
    return;
  }
  const above = presentLists(placement.groupItems.slice(0, placement.insertIndex));
  const below = presentLists(placement.groupItems.slice(placement.insertIndex));
  if (above.length + below.length === 0) return;
  currentOwner().realm.write(() => {
    for (const [list, sorted] of placeBetween(above, [dragged], below))
      updateEasyTaskListDoc(list, { sorted });
  });
}

/** A sync may have deleted some since the drag began. */
const presentLists = (items: readonly { readonly _id: string }[]): TaskCategory[] =>
  items.flatMap(({ _id }) => queryEasyTaskListDoc(_id) ?? []);

/**
 * The new keys of the dragged list and of those beside it that must make room. A shared list stays where it is, since it would
 * move among the other lists of all its members; sub-lists are the same ones for everybody.
 */
function placeBetween(
  above: readonly TaskCategory[],
  moved: readonly TaskCategory[],
  below: readonly TaskCategory[],
): (readonly [TaskCategory, number])[] {
  const [previous, next] = [above.at(-1), below[0]];
  const room = GAP * (moved.length + 1);
  const low = previous ? getSortedFromTaskList(previous) : getSortedFromTaskList(next!) - room;
  const high = next ? getSortedFromTaskList(next) : low + room;
  if (previous && next && high - low <= moved.length) {
    if (!isOpenList(previous._id)) return placeBetween(above.slice(0, -1), [previous, ...moved], below);
    if (!isOpenList(next._id)) return placeBetween(above, [...moved, next], below.slice(1));
  }
  // Without room between two shared lists one of their keys is used twice, and of those two lists the older one comes first.
  const isOlder = previous && timeOf(moved[0]!.createdAt) < timeOf(previous.createdAt);
  const toWhole = isOlder ? Math.ceil : Math.floor;
  const step = (high - low) / (moved.length + 1);
  return moved.map((list, index) => [list, low + toWhole(step * (index + 1))]);
}
