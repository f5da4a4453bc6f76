import type { ShownTask } from './DayLists.ts';
import { useDayLists, type ViewedTasks } from './useDayLists.ts';
import { useTaskView } from './useTaskView.ts';

interface ViewedDay extends ViewedTasks {
  /** "YYYY-MM-DD" */
  date: string;
}

/** The tasks and occurrences of one day. */
export function useTasksWithDate({ date, isFocused = true, ...scope }: ViewedDay): readonly ShownTask[] {
  const lists = useDayLists(scope);
  return useTaskView(() => lists.on([date])[0]!.tasks, isFocused);
}
