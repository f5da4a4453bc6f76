import type { TaskScope } from '../queries/TaskQuery.ts';
import type { ShownTask } from './DayLists.ts';
import { shownDays } from './shownDays.ts';
import { useTaskView } from './useTaskView.ts';

export interface ViewedTasks extends Pick<TaskScope, 'task_result' | 'filterStatus' | 'filterParams'> {
  isFocused?: boolean;
}

/** The tasks and occurrences of one day, "YYYY-MM-DD". */
export const useTasksWithDate = ({
  date,
  isFocused = true,
  ...scope
}: ViewedTasks & { date: string }): readonly ShownTask[] =>
  useTaskView(() => shownDays([date], scope)[0]!.tasks, isFocused);
