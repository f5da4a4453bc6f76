// A new schedule for a task that is no master. Where a repeat is involved, the series is built anew from this task.
import { isDeleted } from '#core/schema/bookkeeping.ts';
import type { RecurringTask } from '#core/schema/RecurringTask.ts';
import type { Task } from '#core/schema/Task.ts';
import type { Database } from '#platform/objectdb/Database.ts';
import type { DateSheetResult } from '#tasks/DateSheetResult.ts';
import { runWrite } from '#tasks/runWrite.ts';
import { isMaster, TaskStatus } from '#tasks/taskStatus.ts';
import { deleteTasks, outsideSeries, updateTimeAndReminder } from './changeTask.ts';
import { beginSeries, createSeries } from './createSeries.ts';
import { createTaskFromCopy } from './createTask.ts';
import { getRecurringTasks } from './derivedTasks.ts';
import { deleteSeries } from './endSeries.ts';
import { createFromMasterWithTime, createNextTaskAndNow } from './recurringEngine.ts';

/** The task that carries the schedule from now on; null for a repeat without a date, which writes nothing. */
export const updateRecurringTask = (database: Database, task: Task, schedule: DateSheetResult): Task | null =>
  runWrite(() => {
    if (task.repeat || schedule.repeatInfo.repeat) return resetRecurringTask(database, task, schedule);
    updateTimeAndReminder(database, task, schedule);
    return task;
  }, database);

/** Puts a new series, or one plain task, in the place of the old one, which goes with all its history. */
export function resetRecurringTask(database: Database, task: Task, schedule: DateSheetResult): Task | null {
  const { time, repeatInfo } = schedule;
  if (repeatInfo.repeat && !time) return null;
  const rule = task.repeat || isMaster(task) ? getRecurringTasks(database, task) : null;
  const template = rule?.task && !isDeleted(rule.task.docStatus) ? rule.task : task;
  let result: Task | null;
  if (repeatInfo.repeat && time) {
    result = restartSeries(database, task, createSeries(database, template, { ...schedule, time }, rule));
  } else {
    result = createTaskFromCopy(database, template, { status: TaskStatus.Normal, ...outsideSeries });
    updateTimeAndReminder(database, result, schedule);
  }
  if (rule) deleteSeries(database, rule);
  else deleteTasks(database, [task]);
  return result;
}

/** A master is followed by the new master, any other task by the first occurrence, which keeps its own content. */
function restartSeries(database: Database, task: Task, rule: RecurringTask): Task | null {
  const master = rule.task;
  if (!master?.time) return null;
  if (isMaster(task)) {
    createFromMasterWithTime(database, rule, master.time);
    createNextTaskAndNow(database, master);
    return master;
  }
  const { time, isWhole, dateOnly, sortTime, repeat, reminderConfig, timezone } = master;
  const first = createTaskFromCopy(database, task, {
    time,
    isWhole,
    dateOnly,
    sortTime,
    sortRank: null,
    repeat,
    reminderConfig,
    timezone,
  });
  beginSeries(database, rule, first);
  return first;
}
