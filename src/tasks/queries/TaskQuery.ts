// Which tasks each kind of view shows. The queries narrow live collections and don't sort; master tasks are in none.
import { startOfDay } from '#core/dates/day.ts';
import type { Plain } from '#core/records/plainData.ts';
import {
  activeLinkFilter,
  andCond,
  cond,
  expiredFilter,
  filterBy,
  filteredAbandonedTask,
  filteredFinishedTask,
  filteredUnFinishedTask,
  fromDayFilter,
  unfinishedFilter,
  visibleToUserFilter,
} from '#core/records/taskConditions.ts';
import { applyFilters, type TaskFilter } from '#core/records/taskFilters.ts';
import type { RecurringTask } from '#core/schema/RecurringTask.ts';
import type { Task } from '#core/schema/Task.ts';
import type { User } from '#core/schema/User.ts';
import { SharedCommon } from '#core/shared/SharedCommon.ts';
import type { Results } from '#platform/objectdb/Results.ts';
import { hasMissedDay } from '#tasks/recurring/untouchedDays.ts';
import { TaskStatus } from '#tasks/taskStatus.ts';

type Tasks = Results<Task>;
type Rules = Results<RecurringTask>;

export interface TaskScope {
  task_result: Tasks;
  user?: User | null;
  /** The lists that the user belongs to. */
  categoryIds?: readonly string[];
  /** A `TaskStatus` other than that of masters; anything else shows all. */
  filterStatus?: number | null;
  filterParams?: readonly TaskFilter[];
}

const statusFilters = new Map<number | null | undefined, (tasks: Tasks) => Tasks>([
  [TaskStatus.Normal, filteredUnFinishedTask],
  [TaskStatus.Finished, filteredFinishedTask],
  [TaskStatus.Abandoned, filteredAbandonedTask],
]);

/** All that the user may see, of any date. */
export function queryShownTasks({
  task_result,
  user = SharedCommon.user,
  categoryIds = [],
  filterStatus,
  filterParams = [],
}: TaskScope): Tasks {
  const tasks = filterBy(task_result, andCond(cond('status != 9'), visibleToUserFilter(user, categoryIds)));
  return applyFilters(statusFilters.get(filterStatus)?.(tasks) ?? tasks, filterParams, true);
}

/** A row to show: a plain copy that stays as it is when its record changes. */
export type TaskSnapshot = Plain<Task>;

/** A record gives the same frozen copy until it changes, so that rows can be compared by identity. */
export const snapshotAllTasks = (tasks: Iterable<Task>): TaskSnapshot[] =>
  Array.from(tasks, (task) => task.toPlain() as TaskSnapshot);

/** The inbox: the user's own tasks in no list and no series. */
const collection = (tasks: Tasks, user: User | null): Tasks =>
  tasks.filtered('createdBy==$0 AND recurringTaskId==null AND categoryId==null AND status!=9', user);

/** Without a sub-list id the whole list; null: what lies in none of its sub-lists. */
function byCategory(tasks: Tasks, listId: string | null, subListId?: string | null): Tasks {
  const inList = tasks.filtered('status!=9 AND recurringTaskId==null AND categoryId==$0', listId);
  return subListId === undefined ? inList : inList.filtered('subCategoryId==$0', subListId);
}

/** The user's own open tasks outside series that were due before today. Of years of tasks few are open, so those are looked for first. */
const expired = (tasks: Tasks, user: User | null, now = new Date()): Tasks =>
  filterBy(
    filteredUnFinishedTask(tasks),
    andCond(expiredFilter(now), cond('createdBy==$0 AND recurringTaskId==null', user)),
  );

/** Counts a rule once, however many of its occurrences are overdue. */
const expiredCount = (tasks: Tasks, rules: Rules, user: User | null, now = new Date()): number =>
  expired(tasks, user, now).length + recurringWithOverdue(rules, tasks, now).length;

/** The stored ones: `useOpenOccurrences` adds the days that nobody has touched. */
const recurringOverdue = (tasks: Tasks, ruleId: string, now = new Date()): Tasks =>
  filterBy(tasks, andCond(cond('recurringTaskId == $0', ruleId), unfinishedFilter, expiredFilter(now)));

/** The stored ones that are open, from today on. */
const recurringUpcoming = (tasks: Tasks, ruleId: string, now = new Date()): Tasks =>
  filterBy(tasks, andCond(cond('recurringTaskId == $0', ruleId), unfinishedFilter, fromDayFilter(now)));

/** One look at all stored occurrences, however many rules there are. Days that nobody has touched come from the rules. */
function recurringWithOverdue(rules: Rules, tasks: Tasks, now = new Date()): RecurringTask[] {
  const overdue = filterBy(
    filteredUnFinishedTask(tasks),
    andCond(expiredFilter(now), cond('recurringTaskId != null')),
  );
  const ruleIds = ruleIdsOf(overdue.current());
  const today = startOfDay(now);
  return rules.items.filter((rule) => ruleIds.has(rule._id) || hasMissedDay(rule, today));
}

const knownRuleIds = new WeakMap<Tasks, ReadonlySet<string | null>>();

/** Kept for as long as the tasks stay as they are: several screens ask after each change. */
function ruleIdsOf(tasks: Tasks): ReadonlySet<string | null> {
  const ruleIds =
    knownRuleIds.get(tasks) ?? new Set(Array.from(tasks, ({ recurringTaskId }) => recurringTaskId));
  knownRuleIds.set(tasks, ruleIds);
  return ruleIds;
}

/** The rules whose series the user may see. */
const availableRecurring = (rules: Rules, user: User | null, listIds: readonly string[]): Rules =>
  filterBy(
    rules,
    andCond(activeLinkFilter('task'), cond('createdBy==$0 OR task.categoryId IN $1', user, listIds)),
  );

const search = (tasks: Tasks, user: User | null, keywords: string): Tasks =>
  tasks.filtered(
    'createdBy==$0 AND (title CONTAINS[c] $1 OR detail CONTAINS[c] $1) AND recurringTaskId==null AND status!=9',
    user,
    keywords,
  );

const searchRecurring = (rules: Rules, keywords: string): Rules =>
  rules.filtered('task.title CONTAINS[c] $0 OR task.detail CONTAINS[c] $0', keywords);

export const TaskQuery = {
  collection,
  byCategory,
  expired,
  expiredCount,
  recurringOverdue,
  recurringUpcoming,
  recurringWithOverdue,
  availableRecurring,
  search,
  searchRecurring,
};
