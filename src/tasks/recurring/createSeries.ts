// Makes a series: the master task, its rule and the first occurrence.
import { formatDateToYMD, getDeviceTimezone, startOfDay } from '#core/dates/day.ts';
import type { RepeatInfo } from '#core/dates/repeat/repeatInfo.ts';
import { createRecurringTaskDoc } from '#core/records/recurringTaskDocs.ts';
import { updateTaskDoc } from '#core/records/taskDocs.ts';
import type { RecurringTask } from '#core/schema/RecurringTask.ts';
import type { Task } from '#core/schema/Task.ts';
import { dayShiftOf, generatedDay } from '#core/series/generatedDay.ts';
import type { Database } from '#platform/objectdb/Database.ts';
import { newObjectId } from '#platform/objectdb/objectId.ts';
import type { DateSheetResult } from '#tasks/DateSheetResult.ts';
import { TaskStatus } from '#tasks/taskStatus.ts';
import { scheduleFields } from './changeTask.ts';
import { SCHEDULE, SHARED } from './copiedParts.ts';
import { createCheckListFromTask, createTaskFromCopy } from './createTask.ts';
import { addDeriveDateToRecurringTaskDateRecord } from './dateRecords.ts';
import { createNextTaskAndNow } from './recurringEngine.ts';

export interface SeriesSchedule extends DateSheetResult {
  time: Date;
}

interface Repeat {
  repeatInfo?: Partial<RepeatInfo> | null;
  endDate?: Date | null;
}

/** Turns a stored task with a date into the first occurrence of a new series. */
export function createMasterTaskFromFirstTask(
  database: Database,
  firstTask: Task,
  { repeatInfo, endDate = null }: Repeat,
): void {
  const { time, isWhole, repeat, reminderConfig } = firstTask;
  if (!time) return;
  const rule = createSeries(database, firstTask, {
    time,
    isWhole: Boolean(isWhole),
    reminderConfig,
    repeatInfo: { repeat, ...repeatInfo },
    endDate,
  });
  beginSeries(database, rule, firstTask);
}

/** A master copied from the template, and its rule. What replaces an older series keeps that one's origin. */
export function createSeries(
  database: Database,
  template: Task,
  { time, isWhole, reminderConfig, repeatInfo, endDate }: SeriesSchedule,
  replaced?: RecurringTask | null,
): RecurringTask {
  const ruleId = newObjectId();
  const master = createTaskFromCopy(database, template, {
    ...scheduleFields(time, isWhole, reminderConfig),
    dateOnly: null,
    // The repeat speaks of the days of this device.
    timezone: getDeviceTimezone(),
    repeat: repeatInfo.repeat,
    status: TaskStatus.RecurringSource,
    recurringTaskId: ruleId,
    generatedAt: null,
    generatedDateOnly: null,
  });
  createCheckListFromTask(template, master);
  return createRecurringTaskDoc({
    _id: ruleId,
    originalTaskId: replaced?.originalTaskId ?? master._id,
    task: master,
    repeat: repeatInfo.repeat,
    repeatInfo,
    startDate: startOfDay(time),
    endDate,
    endDateOnly: endDate && formatDateToYMD(endDate),
    version: 2,
    createdBy: database.linkId(replaced ?? master, 'createdBy'),
  });
}

/** Makes the task the occurrence of its day and stores the next ones. */
export function beginSeries(database: Database, rule: RecurringTask, task: Task): void {
  if (!task.time) return;
  const day = startOfDay(task.time);
  addDeriveDateToRecurringTaskDateRecord(rule, day, { derivedTime: task.time });
  updateTaskDoc(task, {
    recurringTaskId: rule._id,
    generatedAt: day,
    generatedDateOnly: generatedDay(day, dayShiftOf(rule)),
  });
  // What was chosen for the whole series follows it, as on all other days.
  const copied = [SCHEDULE, ...SHARED].map((part) => [part, 0]);
  task.changeTimes = { ...task.changeTimes, ...Object.fromEntries(copied) };
  createNextTaskAndNow(database, task);
}
