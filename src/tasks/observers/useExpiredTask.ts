import type { Task } from '#core/schema/Task.ts';
import { SharedCommon } from '#core/shared/SharedCommon.ts';
import type { Results } from '#platform/objectdb/Results.ts';
import { useSteady } from '#platform/screen/gestures/useSteady.ts';
import { TaskQuery } from '#tasks/queries/TaskQuery.ts';
import { getRankDir, sortTasks } from '#tasks/order/taskSort.ts';
import { useAvailableRecurringTask } from './useRecurringTask.ts';
import { useTaskView } from './useTaskView.ts';

/** The user's overdue open tasks outside any series. The caller raises `refreshCnt` when a new day begins. */
export function useExpiredTask(
  task_result: Results<Task>,
  _refreshCnt: number,
  isFocused = true,
): readonly Task[] {
  const expired = TaskQuery.expired(task_result, SharedCommon.user);
  return useSteady(
    useTaskView(
      (memory) => memory.get([expired.current(), getRankDir()], () => sortTasks(expired)),
      isFocused,
    ),
  );
}

/** Overdue tasks, and series with something overdue. The caller raises `refreshCnt` when a new day begins. */
export function useExpiredTaskCount(
  task_result: Results<Task>,
  _refreshCnt: number,
  isFocused = true,
): number {
  const rules = useAvailableRecurringTask();
  return useTaskView(() => TaskQuery.expiredCount(task_result, rules, SharedCommon.user), isFocused);
}
