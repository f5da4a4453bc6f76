import { SharedCommon } from '#core/shared/SharedCommon.ts';
import type { Task } from '#core/schema/Task.ts';
import type { Results } from '#platform/objectdb/Results.ts';
import { snapshotAllTasks, type TaskSnapshot } from '#tasks/queries/snapshotAllTasks.ts';
import { TaskQuery } from '#tasks/queries/TaskQuery.ts';
import { getRankDir, sortTasks } from '#tasks/taskSort.ts';
import { useTaskView } from './useTaskView.ts';

/** The user's overdue open tasks outside any series. The caller raises `refreshCnt` when a new day begins. */
export function useExpiredTask(
  task_result: Results<Task>,
  _refreshCnt: number,
  isFocused = true,
): readonly TaskSnapshot[] {
  const expired = TaskQuery.expired(task_result, SharedCommon.user);
  return useTaskView(
    (memory) => memory.get([expired.current(), getRankDir()], () => sortTasks(snapshotAllTasks(expired))),
    isFocused,
  );
}
