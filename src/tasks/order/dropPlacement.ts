// From a drop in a list of rows to a place among the tasks of a group.
import type { TaskRow } from '#tasks/TaskRef.ts';
import type { SortableTask } from './taskSort.ts';

interface DropRow<T> {
  /** "task", "header" or another kind. */
  readonly type: string;
  readonly data?: T;
  /** Takes no part in the ordering. */
  readonly isIgnore?: boolean;
}

export interface DropPlacement<T = TaskRow & SortableTask> {
  /** The group in the order shown, without the dragged task. */
  groupItems: readonly T[];
  /** The dragged task lands before this item. */
  insertIndex: number;
}

/** `to` is the index of the row after the move. null when no task was moved. */
export function getDropPlacement<T>(
  rows: readonly DropRow<T>[],
  from: number,
  to: number,
): DropPlacement<T> | null {
  const moved = rows[from];
  if (moved?.type !== 'task' || to < 0) return null;
  const others = rows.toSpliced(from, 1);
  const above = others.slice(0, to);
  const below = others.slice(to);
  const nextHeader = below.findIndex(isHeader);
  const tasksAbove = tasksOf(above.slice(above.findLastIndex(isHeader) + 1));
  const tasksBelow = tasksOf(nextHeader < 0 ? below : below.slice(0, nextHeader));
  return { groupItems: [...tasksAbove, ...tasksBelow], insertIndex: tasksAbove.length };
}

const isHeader = ({ type }: DropRow<unknown>) => type === 'header';

const tasksOf = <T>(rows: readonly DropRow<T>[]): T[] =>
  rows.flatMap(({ type, data, isIgnore }) =>
    type === 'task' && !isIgnore && data !== undefined ? [data] : [],
  );
