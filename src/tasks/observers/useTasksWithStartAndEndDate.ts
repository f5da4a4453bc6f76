import { formatDateToYMD, moveDays, startOfDay } from '#core/dates/day.ts';
import { sortTasks } from '#tasks/taskSort.ts';
import type { ShownTask } from './DayLists.ts';
import { useDayLists, type ViewedTasks } from './useDayLists.ts';
import { useTaskView } from './useTaskView.ts';

interface ViewedRange extends ViewedTasks {
  startDate: Date;
  endDate: Date;
}

/** The tasks and occurrences of all days from that of the start to that of the end, as one list. */
export function useTasksWithStartAndEndDate({
  startDate,
  endDate,
  isFocused = true,
  ...scope
}: ViewedRange): readonly ShownTask[] {
  const lists = useDayLists(scope);
  const days = daysBetween(startDate, endDate);
  return useTaskView((memory) => {
    const shown = lists.on(days);
    return memory.get(shown, () => sortTasks(shown.flatMap(({ tasks }) => tasks)));
  }, isFocused);
}

function daysBetween(start: Date, end: Date): string[] {
  const days: string[] = [];
  for (let day = startOfDay(start); day <= end; day = moveDays(day, 1)) days.push(formatDateToYMD(day));
  return days;
}
