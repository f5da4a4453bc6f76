// A new schedule for a task that is no master. Where a repeat is involved, the series is built anew from this task.
import { hardDeleteModel } from '#core/records/recordLayer.ts';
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
import { cleanAllRecurringTaskDateRecord } from './dateRecords.ts';
import { getDeriveTasks, getRecurringTasks } from './derivedTasks.ts';
import { createFromMasterWithTime, createNextTaskAndNow } from './recurringEngine.ts';

/** The task that carries the schedule from now on; null for a repeat without a date, which writes nothing. */
export const updateRecurringTask = (realm: Database, task: Task, schedule: DateSheetResult): Task | null =>
  runWrite(() => {
    if (task.repeat || schedule.repeatInfo.repeat) return resetRecurringTask(realm, task, schedule);
    updateTimeAndReminder(realm, task, schedule);
    return task;
  }, realm);

/**
 * Puts a new series, or one plain task, in the place of the old one. The old one goes with all its history, for good, so
 * that no device brings parts of it back.
 */
export function resetRecurringTask(realm: Database, task: Task, schedule: DateSheetResult): Task | null {
  const { time, repeatInfo } = schedule;
  if (repeatInfo.repeat && !time) return null;
  const rule = task.repeat || isMaster(task) ? getRecurringTasks(realm, task) : null;
  const template = rule?.task && !isDeleted(rule.task.docStatus) ? rule.task : task;
  // Taken before the new tasks exist: as copies they may carry the id of the old rule for a moment.
  const replaced = rule ? getDeriveTasks(realm, rule._id) : [task];
  let result: Task | null;
  if (repeatInfo.repeat && time) {
    result = restartSeries(realm, task, createSeries(realm, template, { ...schedule, time }, rule));
  } else {
    result = createTaskFromCopy(realm, template, { status: TaskStatus.Normal, ...outsideSeries });
    updateTimeAndReminder(realm, result, schedule);
  }
  if (rule) cleanAllRecurringTaskDateRecord(rule, true);
  hardDeleteModel(rule);
  deleteTasks(realm, replaced, true);
  return result;
}

/** A master is followed by the new master, any other task by the first occurrence, which keeps its own content. */
function restartSeries(realm: Database, task: Task, rule: RecurringTask): Task | null {
  const master = rule.task;
  if (!master?.time) return null;
  if (isMaster(task)) {
    createFromMasterWithTime(realm, rule, master.time);
    createNextTaskAndNow(realm, master);
    return master;
  }
  const { time, isWhole, dateOnly, sortTime, repeat, reminderConfig, timezone } = master;
  const first = createTaskFromCopy(realm, task, {
    time,
    isWhole,
    dateOnly,
    sortTime,
    sortRank: null,
    repeat,
    reminderConfig,
    timezone,
  });
  beginSeries(realm, rule, first);
  return first;
}
