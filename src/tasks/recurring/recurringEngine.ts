// Stores the occurrences of a series: one when something is written to it, a few ahead whenever one is done. All other
// days stay virtual. Everything here runs inside the caller's write transaction.
import { formatDateToYMD, getDeviceTimezone, moveDays, startOfDay, toDate } from '#core/dates/day.ts';
import { dayText, getStableTaskDate } from '#core/dates/taskDay.ts';
import { generatedId } from '#core/records/hashedId.ts';
import { generatedStamps } from '#core/records/timesOf.ts';
import { hardDeleteModel } from '#core/records/recordLayer.ts';
import type { NewTask } from '#core/records/taskDocs.ts';
import type { RecurringTask } from '#core/schema/RecurringTask.ts';
import { Task } from '#core/schema/Task.ts';
import { dayShiftOf, generatedDay, markedDay } from '#core/series/generatedDay.ts';
import { getVirtualTaskStatus, occurrenceTime, readSeries, type Series } from '#core/series/readSeries.ts';
import type { Database } from '#platform/objectdb/Database.ts';
import type { TaskRow } from '#tasks/TaskRef.ts';
import { getSortCreatedAtFromTask, getSortTimeFromDate } from '#tasks/order/taskSort.ts';
import { mergeReminderConfig } from '#tasks/reminders/reminderRules.ts';
import { isMaster } from '#tasks/taskStatus.ts';
import { copyOfTask, createTaskDocEnhance } from './createTask.ts';
import { addDeriveDateToRecurringTaskDateRecord, dateRecordsOf, marksOf } from './dateRecords.ts';
import { getDeriveTasks, getRecurringTasks } from './derivedTasks.ts';

/** Days that one pass looks ahead. */
const DAYS_AHEAD = 3;

/** The stored occurrences of the series, without its master. */
export const occurrencesOf = (database: Database, ruleId: string): Task[] =>
  getDeriveTasks(database, ruleId).filter((task) => !isMaster(task));

/** The day that the occurrence was generated for, wherever the user has moved it since. */
export const generatedDayOf = ({ generatedDateOnly, generatedAt }: Task): string | null =>
  dayText(generatedAt, generatedDateOnly);

/**
 * The day of its series that a stored occurrence stands for. null without a date. The task that a series was begun with may have got
 * another date elsewhere before that was known.
 */
export const occurrenceDayOf = (task: Task): string | null =>
  task.time && (generatedDayOf(task) ?? dayText(task.time, task.dateOnly));

/** The stored occurrence of that local day. */
export function findExistingDerivedTask(database: Database, rule: RecurringTask, date: Date): Task | null {
  const day = generatedDay(date, dayShiftOf(rule));
  return occurrencesOf(database, rule._id).find((task) => generatedDayOf(task) === day) ?? null;
}

/** Stores a virtual occurrence. null when its series is gone, or its day was deleted meanwhile. */
export function createTaskFromMaster(database: Database, snapshot: TaskRow): Task | null {
  const rule = getRecurringTasks(database, snapshot);
  return rule && snapshot.time ? createFromMasterWithTime(database, rule, toDate(snapshot.time)) : null;
}

/** The occurrence of the time's day; stored now unless it was before. A day is never stored a second time. */
export function createFromMasterWithTime(database: Database, rule: RecurringTask, date: Date): Task | null {
  const series = readSeries(rule);
  if (!series) return null;
  const mark = marksOf(rule)(generatedDay(date, series.dayShift));
  const existing = findExistingDerivedTask(database, rule, date);
  if (!existing) return mark ? null : storeOccurrence(database, rule, series, date);
  if (!mark) markStored(rule, series, date);
  return existing;
}

/** The day must have no mark yet. */
export function storeOccurrence(
  database: Database,
  rule: RecurringTask,
  series: Series<Task>,
  date: Date,
): Task {
  markStored(rule, series, date);
  const _id = generatedId(database, Task, rule._id, generatedDay(date, series.dayShift));
  return createTaskDocEnhance(occurrenceOf(database, rule, series, date, _id));
}

const markStored = (rule: RecurringTask, series: Series, date: Date): void =>
  addDeriveDateToRecurringTaskDateRecord(rule, startOfDay(date), {
    derivedTime: occurrenceTime(series, date),
  });

/** The occurrence of a local day as the series has it now, to be stored under the id. */
export function occurrenceOf(
  database: Database,
  rule: RecurringTask,
  series: Series<Task>,
  date: Date,
  _id: string,
): NewTask {
  const { master, dayShift } = series;
  const time = occurrenceTime(series, date);
  const dateOnly = master.isWhole ? formatDateToYMD(time) : null;
  return copyOfTask(database, master, {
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
export function createNextTask(database: Database, task: Task, after = dayOf(task)): void {
  const rule = getRecurringTasks(database, task);
  const series = rule && readSeries(rule);
  if (!series || !after) return;
  const markOn = marksOf(rule);
  let next = series.nextAfterDay(after);
  for (let left = DAYS_AHEAD; next && left > 0; next = series.nextAfterDay(next)) {
    const mark = markOn(generatedDay(next, series.dayShift));
    if (mark === null) createFromMasterWithTime(database, rule, next);
    if (mark !== 'delete') left--;
  }
}

/** The next ones after the task's day and, when that lies some days back, those from today on too. */
export function createNextTaskAndNow(database: Database, task: Task): void {
  createNextTask(database, task);
  const day = dayOf(task);
  const yesterday = moveDays(new Date(), -1);
  if (day && startOfDay(day) < yesterday) createNextTask(database, task, yesterday);
}

/** An occurrence that the user moved to another day still stands for the one that it was generated for. */
export function openDays(database: Database, rule: RecurringTask, isOpened: (day: string) => boolean): void {
  const taken = new Set(occurrencesOf(database, rule._id).map(generatedDayOf));
  for (const record of dateRecordsOf(rule._id)) {
    const day = markedDay(record);
    if (isOpened(day) && !taken.has(day)) hardDeleteModel(record);
  }
}

const dayOf = ({ time, dateOnly }: Task): Date | null => getStableTaskDate(time, dateOnly);
