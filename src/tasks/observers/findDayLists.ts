// Finds the lists of days for what a screen wants to see. Screens that want the same get the same ones.
import { activeObjects } from '#core/records/recordLayer.ts';
import { applyFilters } from '#core/records/taskFilters.ts';
import { RecurringTask } from '#core/schema/RecurringTask.ts';
import { Task } from '#core/schema/Task.ts';
import { UserData } from '#core/schema/UserData.ts';
import { currentOwner } from '#core/shared/SharedCommon.ts';
import type { Results } from '#platform/objectdb/Results.ts';
import { queryShownTasks, TaskQuery, type TaskScope } from '#tasks/queries/TaskQuery.ts';
import { type DayList, DayLists } from './DayLists.ts';
import { VirtualDays } from './VirtualDays.ts';

type RuleScope = Pick<TaskScope, 'categoryIds' | 'filterParams'>;

const listsOfRules = perCollection((rules: Results<RecurringTask>) => {
  const virtualDays = new VirtualDays(rules);
  return perCollection((tasks: Results<Task>) => new DayLists(tasks, virtualDays));
});

/** What the user may see. */
export const findDayLists = (scope: TaskScope): DayLists =>
  listsOfRules(availableRules(scope))(queryShownTasks(scope));

/** For the month grid, which shows every stored task, whatever list it lies in. */
export function findMonthLists({ categoryIds, filterParams = [] }: RuleScope): DayLists {
  const tasks = activeObjects(currentOwner().realm, Task).filtered('status != 9');
  return listsOfRules(availableRules({ categoryIds, filterParams }))(applyFilters(tasks, filterParams, true));
}

/** The rules whose series the user may see; the filters judge them by their master tasks. */
export function availableRules({ categoryIds = [], filterParams = [] }: RuleScope): Results<RecurringTask> {
  const { realm, user } = currentOwner();
  const rules = TaskQuery.availableRecurring(activeObjects(realm, RecurringTask), user, categoryIds);
  return applyFilters(rules, filterParams);
}

/** Makes one value for each collection. Equal queries are the same collection: screens that ask alike share the value. */
function perCollection<Item, Value>(
  make: (results: Results<Item>) => Value,
): (results: Results<Item>) => Value {
  const values = new WeakMap<object, Value>();
  return (results) => {
    const value = values.get(results.$set) ?? make(results);
    values.set(results.$set, value);
    return value;
  };
}

/** What the views show on ascending days ("YYYY-MM-DD") right now, for code that is no component. */
export function shownDays(
  days: readonly string[],
  scope: Omit<TaskScope, 'user' | 'categoryIds'>,
): readonly DayList[] {
  const [userData] = activeObjects(currentOwner().realm, UserData);
  return findDayLists({ ...scope, categoryIds: userData?.openListIds }).on(days);
}
