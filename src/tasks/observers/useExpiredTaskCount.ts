import { SharedCommon } from '#core/shared/SharedCommon.ts';
import type { Task } from '#core/schema/Task.ts';
import type { Results } from '#platform/objectdb/Results.ts';
import { TaskQuery } from '#tasks/queries/TaskQuery.ts';
import { useAvailableRecurringTask } from './useAvailableRecurringTask.ts';
import { useTaskView } from './useTaskView.ts';

/** Overdue tasks, and series with something overdue. The caller raises `refreshCnt` when a new day begins. */
export function useExpiredTaskCount(
  task_result: Results<Task>,
  _refreshCnt: number,
  isFocused = true,
): number {
  const rules = useAvailableRecurringTask();
  return useTaskView(() => TaskQuery.expiredCount(task_result, rules, SharedCommon.user), isFocused);
}
