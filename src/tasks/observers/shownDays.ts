// Finds the shared lists of days for what a screen wants to see.
import { activeObjects } from '#core/records/activeObjects.ts';
import { currentOwner } from '#core/records/SharedCommon.ts';
import { applyFilters, type TaskFilter } from '#core/records/taskFilters.ts';
import { RecurringTask } from '#core/schema/RecurringTask.ts';
import { Task } from '#core/schema/Task.ts';
import { UserData } from '#core/schema/UserData.ts';
import type { Results } from '#platform/objectdb/Results.ts';
import { queryShownTasks, TaskQuery, type TaskScope } from '../queries/TaskQuery.ts';
import { DayLists, type DayList } from './DayLists.ts';
import { openListIds } from './openListIds.ts';
import { perCollection } from './perCollection.ts';
import { VirtualDays } from './VirtualDays.ts';

const listsOfRules = perCollection((rules: Results<RecurringTask>) => {
  const virtualDays = new VirtualDays(rules);
  return perCollection((tasks: Results<Task>) => new DayLists(tasks, virtualDays));
});

/** The tasks and occurrences of ascending days ("YYYY-MM-DD") that the user may see. */
export function shownDays(
  days: readonly string[],
  scope: Pick<TaskScope, 'task_result' | 'filterStatus' | 'filterParams'>,
): readonly DayList[] {
  const { realm, user } = currentOwner();
  const tasks = queryShownTasks({ ...scope, user, categoryIds: openListIds(activeObjects(realm, UserData)) });
  return listsOfRules(availableRules(scope.filterParams))(tasks).on(days);
}

/** The same for the month grid, which shows every task that is there, whatever list it lies in. */
export function shownMonth(
  days: readonly string[],
  filterParams: readonly TaskFilter[] = [],
): readonly DayList[] {
  const tasks = activeObjects(currentOwner().realm, Task).filtered('status != 9');
  return listsOfRules(availableRules(filterParams))(applyFilters(tasks, filterParams, true)).on(days);
}

/** The rules that the user may see; the filters judge them by their master tasks. */
export function availableRules(filterParams: readonly TaskFilter[] = []): Results<RecurringTask> {
  const { realm, user } = currentOwner();
  const rules = activeObjects(realm, RecurringTask);
  return applyFilters(
    TaskQuery.availableRecurring(rules, user, openListIds(activeObjects(realm, UserData))),
    filterParams,
  );
}
