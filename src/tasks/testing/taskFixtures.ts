// Tasks and series in a database in memory, and what is shown of them, for tests.
import { dateFromDateOnly, endOfDay, formatDateToYMD } from '#core/dates/day.ts';
import type { RepeatInfo } from '#core/dates/repeat/repeatInfo.ts';
import { activeObjects } from '#core/records/recordLayer.ts';
import { filterBy, onDayFilter } from '#core/records/taskConditions.ts';
import { currentOwner } from '#core/shared/SharedCommon.ts';
import type { NewTask } from '#core/records/taskDocs.ts';
import { RecurringTask } from '#core/schema/RecurringTask.ts';
import { Task } from '#core/schema/Task.ts';
import { newObjectId } from '#platform/objectdb/objectId.ts';
import type { DateSheetResult } from '#tasks/DateSheetResult.ts';
import { createMasterTaskFromFirstTask } from '#tasks/recurring/createSeries.ts';
import { createTaskDocEnhance } from '#tasks/recurring/createTask.ts';
import { getRecurringTasks } from '#tasks/recurring/derivedTasks.ts';
import { readOccurrences } from '#tasks/recurring/virtualOccurrences.ts';
import { runWrite } from '#tasks/runWrite.ts';
import { sortTasks } from '#tasks/order/taskSort.ts';

/** "2025-03-10 09:00" is a timed task, a bare day a whole one. */
export function whenFields(when: string): { time: Date; isWhole: boolean } {
  const [day = '', clock] = when.split(' ');
  const time = clock ? new Date(`${day}T${clock}:00`) : endOfDay(dateFromDateOnly(day));
  return { time, isWhole: !clock };
}

export const addTask = (when: string | null, fields: Partial<NewTask> = {}): Task =>
  createTaskDocEnhance({
    _id: newObjectId(),
    title: '跑步',
    status: 1,
    level: 0,
    repeat: 0,
    ...(when && whenFields(when)),
    ...fields,
  });

interface SeriesFixture {
  first: Task;
  rule: RecurringTask;
  master: Task;
}

/** The first occurrence, with a series unfolded from it as after a creation by the user. */
export const addSeries = (
  when: string,
  repeatInfo: RepeatInfo,
  { endDate = null, ...fields }: Partial<NewTask> & { endDate?: Date | null } = {},
): SeriesFixture =>
  runWrite(() => {
    const { realm } = currentOwner();
    const first = addTask(when, { repeat: repeatInfo.repeat, ...fields });
    createMasterTaskFromFirstTask(realm, first, { repeatInfo, endDate });
    const rule = getRecurringTasks(realm, first);
    if (!rule?.task) throw new Error('no series');
    return { first, rule, master: rule.task };
  });

/** What the date sheet gives for a day, a repeat and no reminder. */
export const scheduleOf = (
  when: string,
  repeatInfo: RepeatInfo,
  others: Partial<DateSheetResult> = {},
): DateSheetResult => ({ ...whenFields(when), repeatInfo, endDate: null, reminderConfig: {}, ...others });

/** Everything that there is on each of those days. */
export function shownOn(days: readonly string[]) {
  const { realm } = currentOwner();
  const stored = activeObjects(realm, Task).filtered('status != 9');
  const occurrences = readOccurrences(activeObjects(realm, RecurringTask))(days);
  return days.map((day, i) =>
    sortTasks([...filterBy(stored, onDayFilter(dateFromDateOnly(day))), ...occurrences[i]!]),
  );
}

/** The stored tasks without the masters: when each is due, and its status if it is not open. */
export const storedTasks = (): string[] =>
  Array.from(activeObjects(currentOwner().realm, Task).filtered('status != 9').sorted('time'), (task) => {
    const clock = task.time && !task.isWhole ? ` ${task.time.toTimeString().slice(0, 5)}` : '';
    const status = task.status === 1 ? '' : ` status ${task.status}`;
    return `${task.time ? formatDateToYMD(task.time) : 'no date'}${clock}${status}`;
  });
