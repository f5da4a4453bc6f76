// Carries out a drop: the task takes its new place and, in another section, what makes it belong there.
import { formatDateToYMD, isSameDay } from '#core/dates/day.ts';
import { getEffectiveDateOnly } from '#core/dates/taskDay.ts';
import { resolveTask, type ResolvedTask } from '#tasks/resolveTask.ts';
import { TASK_HEADER_EXPIRED, TASK_HEADER_TODAY } from '#tasks/order/sectionIds.ts';
import { toTaskRef } from '#tasks/TaskRef.ts';
import { TaskService } from '#tasks/TaskService.ts';
import { isMaster } from '#tasks/taskStatus.ts';
import type { AnyTask } from '#tasklist/cell/AnyTask.ts';
import type { DropSortResult } from './sortHomeTasks.ts';

type OnFail = (message: string) => void;

/** `onFail` is called with the reason for the user when the drop is refused; then nothing was written. */
export function updateTaskSorted(drop: DropSortResult<AnyTask>, onFail: OnFail): void {
  const { draggerItem, curGroup, targetGroup } = drop;
  const ref = draggerItem.type === 'task' ? toTaskRef(draggerItem.data) : null;
  const task = ref && resolveTask(ref)?.task;
  if (!task || isMaster(task)) {
    onFail('拖拽失败');
    return;
  }
  const isCrossing = curGroup !== null && targetGroup !== null && curGroup !== targetGroup;
  const refusal = isCrossing && task.repeat !== 0 ? refuseRepeating(task, drop) : null;
  if (refusal !== null) {
    onFail(refusal);
    return;
  }
  const result = TaskService.reorder(ref, drop.placement, { section: isCrossing ? targetGroup : null });
  if (!result.ok) onFail('拖拽失败');
}

/** An occurrence stays on the day that its rule has given it. */
function refuseRepeating(
  task: ResolvedTask['task'],
  { isUpper, targetGroup }: DropSortResult,
): string | null {
  if (isUpper && !task.time) return '任务时间数据错误';
  const isMoved =
    targetGroup === TASK_HEADER_EXPIRED || (targetGroup === TASK_HEADER_TODAY && !isDueToday(task));
  return isMoved ? '周期性任务不能修改日期' : null;
}

function isDueToday(task: ResolvedTask['task']): boolean {
  const now = new Date();
  const day = getEffectiveDateOnly(task);
  return day ? day === formatDateToYMD(now) : task.time !== null && isSameDay(task.time, now);
}
