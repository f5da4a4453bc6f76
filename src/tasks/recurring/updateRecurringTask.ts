// A new schedule for a task, or for the whole series that it belongs to.
import { isDeleted } from '#core/schema/bookkeeping.ts';
import type { Task } from '#core/schema/Task.ts';
import type { Database } from '#platform/objectdb/Database.ts';
import type { DateSheetResult } from '#tasks/DateSheetResult.ts';
import { runWrite } from '#tasks/runWrite.ts';
import { isMaster } from '#tasks/taskStatus.ts';
import { changeSeries } from './changeSeries.ts';
import { updateTimeAndReminder } from './changeTask.ts';
import { createMasterTaskFromFirstTask } from './createSeries.ts';
import { getRecurringTasks } from './derivedTasks.ts';
import { leaveSeries } from './endSeries.ts';

/**
 * The task that carries the schedule from now on: the master of a series, else the task itself. null when nothing was written:
 * a repeat needs a date, and a master a repeat.
 */
export const updateRecurringTask = (database: Database, task: Task, schedule: DateSheetResult): Task | null =>
  runWrite(() => {
    const { time, repeatInfo } = schedule;
    const rule = getRecurringTasks(database, task);
    const master = rule?.task;
    if (repeatInfo.repeat && !time) return null;
    if (rule && master && !isDeleted(master.docStatus) && repeatInfo.repeat) {
      changeSeries(database, rule, { ...schedule, time: time! });
      return master;
    }
    if (isMaster(task)) return null;
    if (task.recurringTaskId) leaveSeries(database, task, rule);
    updateTimeAndReminder(database, task, schedule);
    if (repeatInfo.repeat) createMasterTaskFromFirstTask(database, task, schedule);
    return task;
  }, database);
