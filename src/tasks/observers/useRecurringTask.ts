import type { TaskFilter } from '#core/records/taskFilters.ts';
import type { RecurringTask } from '#core/schema/RecurringTask.ts';
import type { Results } from '#platform/objectdb/Results.ts';
import { useResults } from '#platform/objectdb/useResults.ts';
import { availableRules } from './shownDays.ts';
import { useOpenListIds } from './useOpenListIds.ts';

/** The rules whose series the user may see; the filters judge them by their master tasks. */
export function useRecurringTask({
  filterParams,
}: {
  filterParams?: readonly TaskFilter[];
}): Results<RecurringTask> {
  useOpenListIds();
  return useResults(availableRules(filterParams));
}
