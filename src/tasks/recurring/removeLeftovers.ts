// While one device deletes a day of a series, ends the series or builds it anew, another may tick a day off and so store the
// next ones. After a sync they would stay for ever, as tasks of a series that doesn't have them any more.
import { getDeviceTimezone, startOfDay } from '#core/dates/day.ts';
import { getStableTaskDate } from '#core/dates/taskDay.ts';
import { activeObjects } from '#core/records/activeObjects.ts';
import { isDeleted } from '#core/schema/docStatus.ts';
import { RecurringTask } from '#core/schema/RecurringTask.ts';
import { Task } from '#core/schema/Task.ts';
import type { Database } from '#platform/objectdb/Database.ts';
import { runWrite } from '#tasks/runWrite.ts';
import { isOpen } from '#tasks/taskStatus.ts';
import { deleteTasks } from './changeTask.ts';
import { dateRecordsOf, markedDay } from './dateRecords.ts';
import { openDays } from './endSeries.ts';
import { generatedDay, localDayOf } from './generatedDay.ts';
import { occurrenceTime, readSeries, type Series } from './readSeries.ts';
import { generatedDayOf } from './recurringEngine.ts';
import { reminderOf } from './updateRecurringTaskFromMaster.ts';

/** Only what was stored by itself goes: whatever a user has changed since stays. */
export function removeLeftovers(realm: Database): void {
  const untouched = activeObjects(realm, Task).items.filter(isAsGenerated);
  runWrite(() => {
    for (const [ruleId, tasks] of Map.groupBy(untouched, ({ recurringTaskId }) => recurringTaskId)) {
      const rule = ruleId ? realm.find(RecurringTask, ruleId) : null;
      if (!rule) continue;
      if (!isDeleted(rule.docStatus)) removeFromSeries(realm, rule, tasks);
      // A master that repeats no more has left its occurrences behind on purpose.
      else if (rule.task?.repeat) remove(realm, tasks);
    }
  }, realm);
}

const isAsGenerated = (task: Task): boolean =>
  isOpen(task) && task.generatedAt !== null && Number(task.updatedAt) === Number(task.createdAt);

function removeFromSeries(realm: Database, rule: RecurringTask, tasks: readonly Task[]): void {
  const series = readSeries(rule);
  if (!series) return;
  const marks = dateRecordsOf(rule._id).filter(({ type }) => type === 'delete');
  const deletedDays = new Set(marks.map(markedDay));
  // A series also has its first day when the repeat doesn't fall on it.
  const first = generatedDay(series.start, series.dayShift);
  const isMissed = (day: string) => day !== first && !series.fallsOn(localDayOf(day, series.dayShift));
  const leftOver = tasks.filter((task) => {
    const day = generatedDayOf(task)!;
    return deletedDays.has(day) || isMissed(day) || isOutdated(series, task);
  });
  if (leftOver.length === 0) return;
  remove(realm, leftOver);
  // The other days are open again: for what the series has there now, and should it come to them another time.
  const days = new Set(leftOver.map(generatedDayOf));
  openDays(realm, rule, (day) => days.has(day) && !deletedDays.has(day));
}

const COPIED = ['title', 'detail', 'level', 'tagId', 'categoryId', 'subCategoryId', 'isWhole'] as const;

/**
 * Whether the series was changed elsewhere before the task was copied from it. Past days keep what they had. The clock is
 * only compared in the zone that the task was stored in: elsewhere the clocks may change on other days.
 */
function isOutdated(series: Series, task: Task): boolean {
  const { master } = series;
  const date = getStableTaskDate(task.time, task.dateOnly);
  if (!date || date < startOfDay(new Date())) return false;
  const isAtHome = task.timezone === getDeviceTimezone();
  return (
    COPIED.some((name) => task[name] !== master[name]) ||
    reminderOf(task.reminderConfig) !== reminderOf(master.reminderConfig) ||
    (isAtHome && Number(task.time) !== Number(occurrenceTime(series, date)))
  );
}

/** The deletion is hardly newer than the task: an edit that another device has still to send wins. */
function remove(realm: Database, tasks: readonly Task[]): void {
  deleteTasks(realm, tasks);
  for (const task of tasks) task.updatedAt = new Date(Number(task.createdAt) + 1);
}
