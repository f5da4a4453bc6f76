import { activeObjects } from '#core/records/activeObjects.ts';
import { Task } from '#core/schema/Task.ts';
import { useDatabase } from '#platform/objectdb/useDatabase.ts';
import type { ShownTask } from './DayLists.ts';
import { shownDays } from './shownDays.ts';
import type { ViewedTasks } from './useTasksWithDate.ts';
import { useTaskView } from './useTaskView.ts';

interface ViewedDays extends Pick<ViewedTasks, 'isFocused' | 'filterParams'> {
  /** Ascending, "YYYY-MM-DD". */
  days: readonly string[];
}

/** The tasks and occurrences of each day. */
export function useTasksWithDays({
  days,
  isFocused = true,
  filterParams,
}: ViewedDays): readonly (readonly ShownTask[])[] {
  const task_result = activeObjects(useDatabase(), Task);
  return useTaskView((memory) => {
    const lists = shownDays(days, { task_result, filterParams });
    return memory.get(lists, () => lists.map(({ tasks }) => tasks));
  }, isFocused);
}
