// The one order in which every list shows its tasks: status, then sort time, then rank.
import { endOfDay, toDate, type DateInput } from '#core/dates/day.ts';
import { getEffectiveDateOnly } from '#core/dates/taskDay.ts';

/** What the order is read from: a live task, its plain copy or a virtual occurrence. */
export interface SortableTask {
  readonly _id: string;
  readonly status?: number | null;
  readonly time?: DateInput | null;
  readonly isWhole?: boolean | null;
  readonly dateOnly?: string | null;
  readonly sortTime?: number | null;
  readonly sortRank?: number | null;
  readonly sortCreatedAt?: number | null;
  readonly createdAt?: DateInput | null;
}

/** 1: ranks ascend down the list, so that new tasks come first. -1: they descend. */
export type RankDirection = 1 | -1;

let direction: RankDirection = 1;

export const getRankDir = (): RankDirection => direction;

/** True puts newly added tasks at the bottom. */
export function setCreatedOrderAsc(asc: boolean): void {
  direction = asc ? -1 : 1;
}

const milliseconds = (date: DateInput | null | undefined) => (date ? toDate(date).getTime() : 0);

/** Whole-day tasks come after the timed ones of their day. */
export const getSortTimeFromDate = (date: DateInput, isWhole?: boolean | null): number =>
  (isWhole ? endOfDay(date) : toDate(date)).getTime();

/** null for a task without a date. */
export function getSortTimeFromTask(task: SortableTask): number | null {
  if (task.sortTime) return task.sortTime;
  if (!task.time) return null;
  return getSortTimeFromDate(getEffectiveDateOnly(task) ?? task.time, task.isWhole);
}

/** Stands in for the creation time: all occurrences of a series carry that of their master. */
export const getSortCreatedAtFromTask = (task: SortableTask): number =>
  task.sortCreatedAt || milliseconds(task.createdAt);

/** Until a drop sets a rank, a newer task has a smaller one. */
export const getSortRankFromTask = (task: SortableTask): number =>
  task.sortRank ?? -getSortCreatedAtFromTask(task);

interface SortKey {
  status: number;
  time: number;
  rank: number;
  id: string;
}

/** A missing status or time sorts first. */
const sortKeyOf = (task: SortableTask): SortKey => ({
  status: task.status ?? -Infinity,
  time: getSortTimeFromTask(task) ?? -Infinity,
  rank: getSortRankFromTask(task),
  id: task._id,
});

function compareKeys(a: SortKey, b: SortKey): number {
  if (a.status !== b.status) return a.status < b.status ? -1 : 1;
  if (a.time !== b.time) return a.time < b.time ? -1 : 1;
  if (a.rank !== b.rank) return (a.rank - b.rank) * direction;
  if (a.id === b.id) return 0;
  return a.id > b.id ? -direction : direction;
}

/** A sorted copy. Reads each task once, which counts in a month of occurrences. */
export const sortTasks = <T extends SortableTask>(tasks: Iterable<T>): T[] =>
  Array.from(tasks, (task) => ({ task, key: sortKeyOf(task) }))
    .sort((a, b) => compareKeys(a.key, b.key))
    .map(({ task }) => task);

interface SortableSubTask {
  readonly status?: number | null;
  readonly createdAt?: DateInput | null;
}

/** A sorted copy: open ones first, each group in the user's order for new tasks. */
export const sortSubTasks = <T extends SortableSubTask>(subTasks: Iterable<T>): T[] =>
  [...subTasks].sort(
    (a, b) =>
      (a.status ?? 0) - (b.status ?? 0) ||
      (milliseconds(b.createdAt) - milliseconds(a.createdAt)) * direction,
  );
