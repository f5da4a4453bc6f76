import type { TaskFilter } from '#core/records/taskFilters.ts';
import type { DayList } from './DayLists.ts';
import { findMonthLists } from './findDayLists.ts';
import { useOpenListIds } from './useOpenListIds.ts';
import { useTaskView } from './useTaskView.ts';

/** The month grid: each of the ascending days ("YYYY-MM-DD") with its tasks and occurrences. */
export function useTaskWithMonth(
  days: readonly string[],
  isFocused: boolean,
  filterParams?: readonly TaskFilter[],
): readonly DayList[] {
  const lists = findMonthLists({ categoryIds: useOpenListIds(), filterParams });
  return useTaskView((memory) => {
    const shown = lists.on(days);
    return memory.get(shown, () => shown);
  }, isFocused);
}
