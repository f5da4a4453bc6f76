import { activeObjects } from '#core/records/recordLayer.ts';
import { Task } from '#core/schema/Task.ts';
import { useDatabase } from '#platform/objectdb/useDatabase.ts';
import type { ShownTask } from './DayLists.ts';
import { useDayLists, type ViewedTasks } from './useDayLists.ts';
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
  const lists = useDayLists({ task_result: activeObjects(useDatabase(), Task), filterParams });
  return useTaskView((memory) => {
    const shown = lists.on(days);
    return memory.get(shown, () => shown.map(({ tasks }) => tasks));
  }, isFocused);
}
