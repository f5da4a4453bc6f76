// What a drop in the short lists of the week and of the quadrants changes about its task.
import { getDropPlacement, type DropPlacement } from '#tasks/order/dropPlacement.ts';
import { resolveTask } from '#tasks/resolveTask.ts';
import { toTaskRef } from '#tasks/TaskRef.ts';
import { TaskErrorCode } from '#tasks/TaskResult.ts';
import { TaskService } from '#tasks/TaskService.ts';
import { isMaster } from '#tasks/taskStatus.ts';
import type { TaskPosition } from '#tasklist/drag/WeekDragContainer.tsx';

/** Called with the reason for the user when a drop is refused; then nothing was written. */
type OnFail = (message: string) => void;

interface DayDrop {
  draggerItem: TaskPosition;
  placement: DropPlacement | null;
}

/** Describes a new place in the same list. */
export function sortTasksOneDay(
  rows: readonly TaskPosition[],
  startIndex: number,
  endIndex: number,
): DayDrop | null {
  const draggerItem = rows[startIndex];
  if (!draggerItem) return null;
  const placement = rows[endIndex] ? getDropPlacement(rows, startIndex, endIndex) : null;
  return { draggerItem, placement };
}

export function updateSameDayTaskSorted({ draggerItem, placement }: DayDrop, onFail: OnFail): void {
  const ref = toTaskRef(draggerItem.data);
  const task = resolveTask(ref)?.task;
  const isDone = task && !isMaster(task) && TaskService.reorder(ref, placement).ok;
  if (!isDone) onFail('拖拽失败');
}

/** The task comes first among those of its state on that day. */
export function updateTaskInDateFirst({ data }: TaskPosition, date: Date, onFail: OnFail): void {
  const result = TaskService.moveToDate(toTaskRef(data), date);
  if (result.ok) return;
  onFail(result.code === TaskErrorCode.INVALID_INPUT ? result.message : '拖拽失败');
}
