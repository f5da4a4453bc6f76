// Makes a series: the master task, its rule and the first occurrence.
import { formatDateToYMD, getDeviceTimezone, startOfDay } from '#core/dates/day.ts';
import type { RepeatInfo } from '#core/dates/repeat/repeatInfo.ts';
import { getWeekStart } from '#core/dates/week.ts';
import { generatedId } from '#core/records/hashedId.ts';
import { createRecurringTaskDoc } from '#core/records/recurringTaskDocs.ts';
import { updateTaskDoc } from '#core/records/taskDocs.ts';
import { RecurringTask } from '#core/schema/RecurringTask.ts';
import { Task } from '#core/schema/Task.ts';
import { dayShiftOf, generatedDay } from '#core/series/generatedDay.ts';
import type { Database } from '#platform/objectdb/Database.ts';
import { TaskStatus } from '#tasks/taskStatus.ts';
import { createCheckListFromTask, createTaskFromCopy } from './createTask.ts';
import { markFirstDay } from './dateRecords.ts';
import { createNextTaskAndNow } from './recurringEngine.ts';

interface Repeat {
  repeatInfo?: Partial<RepeatInfo> | null;
  endDate?: Date | null;
}

/**
 * Turns a stored task with a date into the first occurrence of a new series, and stores the next ones. All ids follow from the
 * task: two devices that let it repeat before they hear of each other make one series.
 */
export function createMasterTaskFromFirstTask(
  database: Database,
  firstTask: Task,
  { repeatInfo, endDate = null }: Repeat,
): void {
  const { _id, time } = firstTask;
  if (!time) return;
  const info = { repeat: firstTask.repeat, ...repeatInfo };
  const ruleId = generatedId(database, RecurringTask, _id, 'series');
  const master = createTaskFromCopy(database, firstTask, {
    _id: generatedId(database, Task, ruleId, 'master'),
    // The repeat speaks of the days of this device.
    timezone: getDeviceTimezone(),
    status: TaskStatus.RecurringSource,
    recurringTaskId: ruleId,
  });
  createCheckListFromTask(firstTask, master);
  const rule = createRecurringTaskDoc({
    _id: ruleId,
    originalTaskId: master._id,
    task: master,
    repeat: info.repeat,
    repeatInfo: info,
    weekStart: getWeekStart(),
    startDate: startOfDay(time),
    holdsFrom: formatDateToYMD(time),
    endDate,
    endDateOnly: endDate && formatDateToYMD(endDate),
    version: 2,
    createdBy: database.linkId(master, 'createdBy'),
  });
  beginWith(firstTask, time, rule);
  createNextTaskAndNow(database, firstTask);
}

function beginWith(task: Task, time: Date, rule: RecurringTask): void {
  const isNew = Number(task.createdAt) === Number(task.updatedAt);
  const day = startOfDay(time);
  markFirstDay(rule, day, { derivedTime: time });
  updateTaskDoc(task, {
    recurringTaskId: rule._id,
    generatedAt: day,
    generatedDateOnly: generatedDay(day, dayShiftOf(rule)),
  });
  // The series says the same, and nobody else has the task yet: it is a copy, as all other days. Of an older one, others have a
  // version that would win.
  if (isNew) task.changeTimes = { whole: 0 };
}
