import { SharedCommon } from '#core/records/SharedCommon.ts';
import type { Task } from '#core/schema/Task.ts';
import type { Results } from '#platform/objectdb/Results.ts';
import { TaskQuery } from '../queries/TaskQuery.ts';
import { availableRules } from './shownDays.ts';
import { useTaskView } from './useTaskView.ts';

/** Overdue tasks, and series with something overdue. The caller raises `refreshCnt` when a new day begins. */
export const useExpiredTaskCount = (
  task_result: Results<Task>,
  _refreshCnt: number,
  isFocused = true,
): number =>
  useTaskView(() => TaskQuery.expiredCount(task_result, availableRules(), SharedCommon.user), isFocused);
