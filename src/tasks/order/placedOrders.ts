// Another choice for new tasks turns all lists round. Those that somebody put in order by hand keep it: they get ranks that show
// the same order the other way round.
import { formatDateToYMD, startOfDay } from '#core/dates/day.ts';
import { activeObjects } from '#core/records/recordLayer.ts';
import { Task } from '#core/schema/Task.ts';
import { currentOwner } from '#core/shared/SharedCommon.ts';
import { shownDays } from '#tasks/observers/findDayLists.ts';
import { isOpenList } from '#tasks/recurring/listMoves.ts';
import { runWrite } from '#tasks/runWrite.ts';
import type { TaskRow } from '#tasks/TaskRef.ts';
import { giveRanks } from './rankPlacement.ts';
import { getSortRankFromTask, getSortTimeFromTask, sortTasks, type SortableTask } from './taskSort.ts';

/** Open tasks of one moment, or without a date in one list, from the first to the last. */
type PlacedOrder = readonly (TaskRow & SortableTask)[];

/** Those in which a task was ever dragged, as they show now. */
export function readPlacedOrders(): PlacedOrder[] {
  const open = activeObjects(currentOwner().realm, Task).filtered('status == 1').items.filter(isOwn);
  const groups = Map.groupBy(open, (task) => getSortTimeFromTask(task) ?? task.categoryId);
  return [...groups]
    .filter(([, tasks]) => tasks.some(({ sortRank }) => sortRank !== null))
    .map(([moment, tasks]) => sortTasks([...tasks, ...occurrencesAt(moment).filter(isOwn)]));
}

/** The other members of a shared list have a choice of their own, and see the same ranks. */
const isOwn = ({ categoryId }: { categoryId?: string | null }) => !isOpenList(categoryId);

/** Days of series that stand among the tasks of a moment and aren't stored yet. Of past days nobody changes the order. */
function occurrencesAt(moment: number | string | null) {
  if (typeof moment !== 'number' || moment < startOfDay(new Date()).getTime()) return [];
  const task_result = activeObjects(currentOwner().realm, Task);
  const [day] = shownDays([formatDateToYMD(new Date(moment))], { task_result });
  return day!.tasks.filter((task) => 'isVirtual' in task && getSortTimeFromTask(task) === moment);
}

/** `asc`: new tasks go to the bottom from now on. */
export function keepPlacedOrders(orders: readonly PlacedOrder[], asc: boolean): void {
  if (orders.length === 0) return;
  runWrite(() => {
    for (const order of orders) {
      // What is new has a lower rank than all of them.
      const lowest = Math.min(...order.map(getSortRankFromTask));
      giveRanks(
        order.map((task, place) => ({ task, sortRank: lowest + (asc ? order.length - 1 - place : place) })),
      );
    }
  });
}
