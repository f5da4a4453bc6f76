import type { TaskFilter } from '#core/records/taskFilters.ts';
import type { RecurringTask } from '#core/schema/RecurringTask.ts';
import { UserData } from '#core/schema/UserData.ts';
import { useQuery } from '#core/screen/useQuery.ts';
import type { Results } from '#platform/objectdb/Results.ts';
import { useResults } from '#platform/objectdb/useDatabase.ts';
import { availableRules } from './findDayLists.ts';

const NONE: readonly string[] = [];

interface RuleFilter {
  filterParams?: readonly TaskFilter[];
}

/** The rules whose series the user may see; the filters judge them by their master tasks. */
export const useRecurringTask = ({ filterParams }: RuleFilter): Results<RecurringTask> =>
  useResults(availableRules({ categoryIds: useOpenListIds(), filterParams }));

/** All rules whose series the user may see. */
export const useAvailableRecurringTask = (): Results<RecurringTask> => useRecurringTask({});

/** The lists that the user belongs to, own and joined. */
export const useOpenListIds = (): readonly string[] => useQuery(UserData).items[0]?.openListIds ?? NONE;
