import type { TaskScope } from '#tasks/queries/TaskQuery.ts';
import type { DayLists } from './DayLists.ts';
import { findDayLists } from './findDayLists.ts';
import { useOpenListIds } from './useOpenListIds.ts';

/**
 * What a screen says of the tasks that it wants to see. As `task_result` give `activeObjects(useDatabase(), Task)`:
 * `useQuery(Task)` would do as well, but draws the screen again at every change of any task.
 */
export interface ViewedTasks extends Pick<TaskScope, 'task_result' | 'filterStatus' | 'filterParams'> {
  /** Whether the screen is the one in front. */
  isFocused?: boolean;
}

export const useDayLists = ({
  task_result,
  filterStatus,
  filterParams,
}: Omit<ViewedTasks, 'isFocused'>): DayLists =>
  findDayLists({ task_result, filterStatus, filterParams, categoryIds: useOpenListIds() });
