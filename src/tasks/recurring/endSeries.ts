// Takes away a series, or what no longer belongs to it after its first or last day has moved. Days are those of the series.
import { moveDays } from '#core/dates/day.ts';
import { getRecurringEndDateOnly, getStableTaskDate } from '#core/dates/taskDay.ts';
import { hardDeleteModel } from '#core/records/recordLayer.ts';
import { updateRecurringTaskDoc } from '#core/records/recurringTaskDocs.ts';
import type { RecurringTask } from '#core/schema/RecurringTask.ts';
import { dayShiftOf, generatedDay, markedDay } from '#core/series/generatedDay.ts';
import type { Database } from '#platform/objectdb/Database.ts';
import { deleteTasks } from './changeTask.ts';
import { dateRecordsOf } from './dateRecords.ts';
import { generatedDayOf, occurrencesOf } from './recurringEngine.ts';

/**
 * Rule, master and marks go for good: a device that has not heard of it would bring back a part of them with its next edit. Days
 * go like other tasks: what somebody wrote on one later stays.
 */
export function deleteSeries(database: Database, rule: RecurringTask): void {
  deleteTasks(database, occurrencesOf(database, rule._id));
  for (const record of dateRecordsOf(rule._id)) hardDeleteModel(record);
  hardDeleteModel(rule.task);
  hardDeleteModel(rule);
}

/** Deletes the occurrences on those days, finished ones too, and opens the days again. */
export function deleteDays(database: Database, rule: RecurringTask, isGone: (day: string) => boolean): void {
  const dayShift = dayShiftOf(rule);
  const gone = occurrencesOf(database, rule._id).filter((task) => {
    const date = getStableTaskDate(task.time, task.dateOnly);
    return date && isGone(generatedDay(date, dayShift));
  });
  deleteTasks(database, gone);
  openDays(database, rule, isGone);
}

/** An occurrence that the user moved to another day still stands for the one that it was generated for. */
export function openDays(database: Database, rule: RecurringTask, isOpened: (day: string) => boolean): void {
  const taken = new Set(occurrencesOf(database, rule._id).map(generatedDayOf));
  for (const record of dateRecordsOf(rule._id)) {
    const day = markedDay(record);
    if (isOpened(day) && !taken.has(day)) hardDeleteModel(record);
  }
}

/** Ends the series on the day before the date. An end that lies earlier stays. */
export function deleteCurrentAndFollowingRecurringTasks(
  database: Database,
  rule: RecurringTask,
  date: Date,
): void {
  const endDate = moveDays(date, -1);
  const endDateOnly = generatedDay(endDate, dayShiftOf(rule));
  deleteDays(database, rule, (day) => day > endDateOnly);
  const oldEnd = getRecurringEndDateOnly(rule);
  if (!oldEnd || endDateOnly < oldEnd) updateRecurringTaskDoc(rule, { endDate, endDateOnly });
}
