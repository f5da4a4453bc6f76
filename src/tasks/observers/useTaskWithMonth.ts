import type { TaskFilter } from '#core/records/taskFilters.ts';
import type { DayList } from './DayLists.ts';
import { shownMonth } from './shownDays.ts';
import { useTaskView } from './useTaskView.ts';

/** The month grid: each of the ascending days ("YYYY-MM-DD") with its tasks and occurrences. */
export const useTaskWithMonth = (
  days: readonly string[],
  isFocused: boolean,
  filterParams?: readonly TaskFilter[],
): readonly DayList[] =>
  useTaskView((memory) => {
    const lists = shownMonth(days, filterParams);
    return memory.get(lists, () => lists);
  }, isFocused);
