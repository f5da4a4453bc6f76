// Takes away a series, or all that follows one of its days. Days are those of the series.
import { moveDays, startOfDay } from '#core/dates/day.ts';
import { getRecurringEndDateOnly, getStableTaskDate } from '#core/dates/taskDay.ts';
import { hardDeleteModel } from '#core/records/recordLayer.ts';
import { updateRecurringTaskDoc } from '#core/records/recurringTaskDocs.ts';
import { updateTaskDoc } from '#core/records/taskDocs.ts';
import type { RecurringTask } from '#core/schema/RecurringTask.ts';
import type { Task } from '#core/schema/Task.ts';
import { dayShiftOf, generatedDay } from '#core/series/generatedDay.ts';
import { readSeries } from '#core/series/readSeries.ts';
import type { Database } from '#platform/objectdb/Database.ts';
import { changeWithDays } from './alignCopies.ts';
import { deleteTasks, outsideSeries } from './changeTask.ts';
import { dateRecordsOf } from './dateRecords.ts';
import { occurrencesOf, openDays } from './recurringEngine.ts';

/** Days go like other tasks: what somebody wrote on one later stays. */
export function deleteSeries(database: Database, rule: RecurringTask): void {
  deleteTasks(database, occurrencesOf(database, rule._id));
  deleteRule(rule);
}

/** For good: a device that has not heard of it would bring back a part of the series with its next edit. */
function deleteRule(rule: RecurringTask): void {
  for (const record of dateRecordsOf(rule._id)) hardDeleteModel(record);
  hardDeleteModel(rule.task);
  hardDeleteModel(rule);
}

/** The task is to repeat no more: its series ends with all days that nobody has touched. */
export function leaveSeries(database: Database, task: Task, rule: RecurringTask | null): void {
  updateTaskDoc(task, outsideSeries);
  if (rule) changeWithDays(database, rule, () => deleteRule(rule));
}

/** Ends the series on the day before the date. An end that lies earlier stays. From its first day on, all of the series goes. */
export function deleteCurrentAndFollowingRecurringTasks(
  database: Database,
  rule: RecurringTask,
  date: Date,
): void {
  const dayShift = dayShiftOf(rule);
  const endDate = moveDays(date, -1);
  const endDateOnly = generatedDay(endDate, dayShift);
  const days = occurrencesOf(database, rule._id);
  const following = days.filter((task) => {
    const day = getStableTaskDate(task.time, task.dateOnly);
    return day && generatedDay(day, dayShift) > endDateOnly;
  });
  const series = readSeries(rule);
  const first = series?.nextAfterDay(moveDays(series.from, -1));
  if (following.length === days.length && first && first >= startOfDay(date)) {
    deleteSeries(database, rule);
    return;
  }
  deleteTasks(database, following);
  openDays(database, rule, (day) => day > endDateOnly);
  const oldEnd = getRecurringEndDateOnly(rule);
  if (!oldEnd || endDateOnly < oldEnd) updateRecurringTaskDoc(rule, { endDate, endDateOnly });
}
