import type { RecurringTask } from '#core/schema/RecurringTask.ts';
import type { Results } from '#platform/objectdb/Results.ts';
import { useRecurringTask } from './useRecurringTask.ts';

/** All rules whose series the user may see. */
export const useAvailableRecurringTask = (): Results<RecurringTask> => useRecurringTask({});
