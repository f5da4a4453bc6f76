// Where a dropped task lands: it takes the sort time of its neighbour and a rank between the two beside it.
import { updateTaskDoc } from '#core/records/taskDocs.ts';
import { queryModel } from '#core/records/recordLayer.ts';
import { currentOwner } from '#core/shared/SharedCommon.ts';
import { Task } from '#core/schema/Task.ts';
import type { DropPlacement } from './dropPlacement.ts';
import { changeQuietly } from '#tasks/recurring/copiedParts.ts';
import { createTaskFromMaster } from '#tasks/recurring/recurringEngine.ts';
import type { TaskRow } from '#tasks/TaskRef.ts';
import { getRankDir, getSortRankFromTask, getSortTimeFromTask, type SortableTask } from './taskSort.ts';

/** The smallest gap between two ranks that a drop still splits in the middle. */
const RANK_MIN_GAP = 0.001;

interface RankPlacement<T> {
  /** What changes on the dragged task. */
  drag: { sortTime?: number | null; sortRank?: number };
  /** Neighbours that must make room. */
  others: { task: T; sortRank: number }[];
}

export function computeRankPlacement<T extends SortableTask>(
  task: SortableTask,
  groupItems: readonly T[],
  insertIndex: number,
): RankPlacement<T> {
  const isPeer = (item: T) => (item.status ?? null) === (task.status ?? null) && item._id !== task._id;
  const before = groupItems.slice(0, insertIndex).filter(isPeer);
  const after = groupItems.slice(insertIndex).filter(isPeer);
  const sortTime = chooseSortTime(task, before.at(-1), after[0]);
  if (sortTime === undefined) return { drag: {}, others: [] };

  const isInBucket = (item: T) => getSortTimeFromTask(item) === sortTime;
  const above = before.filter(isInBucket);
  const below = after.filter(isInBucket);
  const place =
    getRankDir() === 1 ? rankBetween(above, below) : rankBetween(below.toReversed(), above.toReversed());
  const isMoved = sortTime !== getSortTimeFromTask(task);
  return {
    drag: { ...(isMoved && { sortTime }), sortRank: place.sortRank },
    others: place.others,
  };
}

/** undefined: the task has no neighbour to go by and stays as it is. A timed task never takes an empty sort time. */
function chooseSortTime(task: SortableTask, previous?: SortableTask, next?: SortableTask) {
  const anchor = previous ?? next;
  if (!anchor) return undefined;
  const sortTime = getSortTimeFromTask(anchor);
  if (sortTime !== null || !task.time) return sortTime;
  return (next && getSortTimeFromTask(next)) ?? undefined;
}

/** Both lists in ascending order of rank. */
function rankBetween<T extends SortableTask>(lower: readonly T[], higher: readonly T[]) {
  const low = lower.at(-1);
  const high = higher[0];
  if (!low) return { sortRank: high ? getSortRankFromTask(high) - 1 : 0, others: [] };
  if (!high) return { sortRank: getSortRankFromTask(low) + 1, others: [] };
  const lowRank = getSortRankFromTask(low);
  const gap = getSortRankFromTask(high) - lowRank;
  return gap >= RANK_MIN_GAP ? { sortRank: lowRank + gap / 2, others: [] } : respace(lower, higher);
}

/** Spreads the smallest window around the gap whose outer neighbours leave a distance of one to each. */
function respace<T extends SortableTask>(lower: readonly T[], higher: readonly T[]) {
  const rankAt = (items: readonly T[], index: number) => {
    const item = items[index];
    return item && getSortRankFromTask(item);
  };
  let reach = 1;
  let outerLow = rankAt(lower, lower.length - 2);
  let outerHigh = rankAt(higher, 1);
  while (outerLow !== undefined && outerHigh !== undefined && outerHigh - outerLow < 2 * reach + 2) {
    reach++;
    outerLow = rankAt(lower, lower.length - 1 - reach);
    outerHigh = rankAt(higher, reach);
  }
  const windowLow = lower.slice(-reach);
  const windowHigh = higher.slice(0, reach);
  const count = windowLow.length + windowHigh.length + 1;
  const rankOf = spread(count, outerLow, outerHigh, getSortRankFromTask(windowLow[0]!));
  const ranked = [
    ...windowLow.map((task, i) => ({ task, sortRank: rankOf(i + 1) })),
    ...windowHigh.map((task, i) => ({ task, sortRank: rankOf(windowLow.length + i + 2) })),
  ];
  return {
    sortRank: rankOf(windowLow.length + 1),
    others: ranked.filter(({ task, sortRank }) => sortRank !== getSortRankFromTask(task)),
  };
}

/** The rank of each place from 1 to `count`, between the outer neighbours as far as there are any. */
function spread(count: number, low: number | undefined, high: number | undefined, first: number) {
  if (low !== undefined && high !== undefined) {
    return (place: number) => low + (place * (high - low)) / (count + 1);
  }
  if (high !== undefined) return (place: number) => high - (count + 1) + place;
  if (low !== undefined) return (place: number) => low + place;
  return (place: number) => first + (place - 1);
}

/** Writes the place of a drop; must run inside a write transaction. */
export function applyRankPlacement(task: Task, placement: DropPlacement | null | undefined): void {
  if (!placement) return;
  const { drag, others } = computeRankPlacement(task, placement.groupItems, placement.insertIndex);
  if (Object.keys(drag).length > 0) updateTaskDoc(task, drag);
  giveRanks(others);
}

/** To tasks that nobody dragged; must run inside a write transaction. */
export function giveRanks(ranks: readonly { task: TaskRow; sortRank: number }[]): void {
  for (const { task, sortRank } of ranks) {
    const stored = storedTaskOf(task);
    // Elsewhere somebody may have deleted it meanwhile.
    if (stored) changeQuietly(stored, () => updateTaskDoc(stored, { sortRank }));
  }
}

const storedTaskOf = (row: TaskRow): Task | null =>
  row.isVirtual ? createTaskFromMaster(currentOwner().realm, row) : queryModel(Task, row._id);
