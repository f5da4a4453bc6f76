// Stores the occurrences of a series: one when something is written to it, a few ahead whenever one is done. All other
// days stay virtual. Everything here runs inside the caller's write transaction.
import { formatDateToYMD, getDeviceTimezone, moveDays, startOfDay, toDate } from '#core/dates/day.ts';
import { dayText, getStableTaskDate } from '#core/dates/taskDay.ts';
import { generatedId, generatedStamps } from '#core/records/hashedId.ts';
import type { NewTask } from '#core/records/taskDocs.ts';
import type { RecurringTask } from '#core/schema/RecurringTask.ts';
import { Task } from '#core/schema/Task.ts';
import { dayShiftOf, generatedDay } from '#core/series/generatedDay.ts';
import { getVirtualTaskStatus, occurrenceTime, readSeries, type Series } from '#core/series/readSeries.ts';
import type { Database } from '#platform/objectdb/Database.ts';
import type { TaskRow } from '#tasks/TaskRef.ts';
import { getSortCreatedAtFromTask, getSortTimeFromDate } from '#tasks/order/taskSort.ts';
import { mergeReminderConfig } from '#tasks/reminders/reminderRules.ts';
import { isMaster } from '#tasks/taskStatus.ts';
import { copyOfTask, createTaskDocEnhance } from './createTask.ts';
import { addDeriveDateToRecurringTaskDateRecord, marksOf } from './dateRecords.ts';
import { getDeriveTasks, getRecurringTasks } from './derivedTasks.ts';

/** Days that one pass looks ahead. */
const DAYS_AHEAD = 3;

/** The stored occurrences of the series, without its master. */
export const occurrencesOf = (realm: Database, ruleId: string): Task[] =>
  getDeriveTasks(realm, ruleId).filter((task) => !isMaster(task));

/** The day that the occurrence was generated for, wherever the user has moved it since. */
export const generatedDayOf = ({ generatedDateOnly, generatedAt }: Task): string | null =>
  dayText(generatedAt, generatedDateOnly);

/** The stored occurrence of that local day. */
export function findExistingDerivedTask(realm: Database, rule: RecurringTask, date: Date): Task | null {
  const day = generatedDay(date, dayShiftOf(rule));
  return occurrencesOf(realm, rule._id).find((task) => generatedDayOf(task) === day) ?? null;
}

/** Stores a virtual occurrence. null when its series is gone, or its day was deleted meanwhile. */
export function createTaskFromMaster(realm: Database, snapshot: TaskRow): Task | null {
  const rule = getRecurringTasks(realm, snapshot);
  return rule && snapshot.time ? createFromMasterWithTime(realm, rule, toDate(snapshot.time)) : null;
}

/** The occurrence of the time's day; stored now unless it was before. A day is never stored a second time. */
export function createFromMasterWithTime(realm: Database, rule: RecurringTask, date: Date): Task | null {
  const series = readSeries(rule);
  if (!series) return null;
  const day = generatedDay(date, series.dayShift);
  const existing = findExistingDerivedTask(realm, rule, date);
  if (!existing && marksOf(rule)(day)) return null;
  const derivedTime = occurrenceTime(series, date);
  addDeriveDateToRecurringTaskDateRecord(rule, startOfDay(date), { derivedTime });
  const _id = generatedId(realm, Task, rule._id, day);
  return existing ?? createTaskDocEnhance(occurrenceOf(realm, rule, series, date, _id));
}

/** The occurrence of a local day as the series has it now, to be stored under the id. */
export function occurrenceOf(
  realm: Database,
  rule: RecurringTask,
  series: Series<Task>,
  date: Date,
  _id: string,
): NewTask {
  const { master, dayShift } = series;
  const time = occurrenceTime(series, date);
  const dateOnly = master.isWhole ? formatDateToYMD(time) : null;
  return copyOfTask(realm, master, {
    _id,
    time,
    dateOnly,
    reminderConfig: mergeReminderConfig(time, master.reminderConfig, dateOnly),
    sortTime: getSortTimeFromDate(time, master.isWhole ?? true),
    sortRank: null,
    sortCreatedAt: getSortCreatedAtFromTask(master),
    status: getVirtualTaskStatus(series, formatDateToYMD(date)),
    timezone: getDeviceTimezone(),
    generatedAt: startOfDay(date),
    generatedDateOnly: generatedDay(date, dayShift),
    ...generatedStamps(rule),
  });
}

/**
 * Stores the next occurrences of the task's series after a day, its own unless another is given. Days that were stored
 * before count, deleted ones don't.
 */
export function createNextTask(realm: Database, task: Task, after = dayOf(task)): void {
  const rule = getRecurringTasks(realm, task);
  const series = rule && readSeries(rule);
  if (!series || !after) return;
  const markOn = marksOf(rule);
  let next = series.nextAfterDay(after);
  for (let left = DAYS_AHEAD; next && left > 0; next = series.nextAfterDay(next)) {
    const mark = markOn(generatedDay(next, series.dayShift));
    if (mark === null) createFromMasterWithTime(realm, rule, next);
    if (mark !== 'delete') left--;
  }
}

/** The next ones after the task's day and, when that lies some days back, those from today on too. */
export function createNextTaskAndNow(realm: Database, task: Task): void {
  createNextTask(realm, task);
  const day = dayOf(task);
  const yesterday = moveDays(new Date(), -1);
  if (day && startOfDay(day) < yesterday) createNextTask(realm, task, yesterday);
}

const dayOf = ({ time, dateOnly }: Task): Date | null => getStableTaskDate(time, dateOnly);
