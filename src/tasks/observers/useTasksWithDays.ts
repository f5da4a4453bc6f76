// The tasks of days for screens: of one, of several, of a span, or of the month grid.
import { formatDateToYMD, moveDays, startOfDay } from '#core/dates/day.ts';
import { activeObjects } from '#core/records/recordLayer.ts';
import type { TaskFilter } from '#core/records/taskFilters.ts';
import { Task } from '#core/schema/Task.ts';
import { useDatabase } from '#platform/objectdb/useDatabase.ts';
import type { TaskScope } from '#tasks/queries/TaskQuery.ts';
import { sortTasks } from '#tasks/order/taskSort.ts';
import type { DayList, DayLists, ShownTask } from './DayLists.ts';
import { findDayLists, findMonthLists } from './findDayLists.ts';
import { useOpenListIds } from './useRecurringTask.ts';
import { useSteadyTasks } from './useSteadyTasks.ts';
import { useTaskView } from './useTaskView.ts';

/**
 * What a screen says of the tasks that it wants to see. As `task_result` give `activeObjects(useDatabase(), Task)`:
 * `useQuery(Task)` would do as well, but draws the screen again at every change of any task.
 */
interface ViewedTasks extends Pick<TaskScope, 'task_result' | 'filterStatus' | 'filterParams'> {
  /** Whether the screen is the one in front. */
  isFocused?: boolean;
}

const useDayLists = ({ task_result, filterStatus, filterParams }: Omit<ViewedTasks, 'isFocused'>): DayLists =>
  findDayLists({ task_result, filterStatus, filterParams, categoryIds: useOpenListIds() });

/** What `gather` makes of the days' lists. */
function useListsOn<Value>(
  days: readonly string[],
  lists: DayLists,
  isFocused: boolean,
  gather: (shown: readonly DayList[]) => Value,
): Value {
  return useTaskView(
    (memory) => {
      const shown = lists.on(days);
      return memory.get(shown, () => gather(shown));
    },
    isFocused,
    days.join(),
  );
}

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
  return useListsOn(days, lists, isFocused, (shown) => shown.map(({ tasks }) => tasks));
}

interface ViewedDay extends ViewedTasks {
  /** "YYYY-MM-DD" */
  date: string;
}

/** The tasks and occurrences of one day. */
export function useTasksWithDate({ date, isFocused = true, ...scope }: ViewedDay): readonly ShownTask[] {
  const lists = useDayLists(scope);
  return useSteadyTasks(useListsOn([date], lists, isFocused, ([day]) => day!.tasks));
}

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
  return useListsOn(daysBetween(startDate, endDate), lists, isFocused, (shown) =>
    sortTasks(shown.flatMap(({ tasks }) => tasks)),
  );
}

function daysBetween(start: Date, end: Date): string[] {
  const days: string[] = [];
  for (let day = startOfDay(start); day <= end; day = moveDays(day, 1)) days.push(formatDateToYMD(day));
  return days;
}

/** The month grid: each of the ascending days ("YYYY-MM-DD") with its tasks and occurrences. */
export function useTaskWithMonth(
  days: readonly string[],
  isFocused: boolean,
  filterParams?: readonly TaskFilter[],
): readonly DayList[] {
  const lists = findMonthLists({ categoryIds: useOpenListIds(), filterParams });
  return useListsOn(days, lists, isFocused, (shown) => shown);
}
