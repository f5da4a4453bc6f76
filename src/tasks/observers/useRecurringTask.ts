import type { TaskFilter } from '#core/records/taskFilters.ts';
import type { RecurringTask } from '#core/schema/RecurringTask.ts';
import type { Results } from '#platform/objectdb/Results.ts';
import { useResults } from '#platform/objectdb/useDatabase.ts';
import { availableRules } from './findDayLists.ts';
import { useOpenListIds } from './useOpenListIds.ts';

interface RuleFilter {
  filterParams?: readonly TaskFilter[];
}

/** The rules whose series the user may see; the filters judge them by their master tasks. */
export const useRecurringTask = ({ filterParams }: RuleFilter): Results<RecurringTask> =>
  useResults(availableRules({ categoryIds: useOpenListIds(), filterParams }));
