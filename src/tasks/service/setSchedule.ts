// When a task happens, how it repeats and when it rings.
import { type DateInput, formatDateToYMD, toDate } from '#core/dates/day.ts';
import { AppLogger } from '#core/diagnostics/Logger.ts';
import { updateTaskDoc } from '#core/records/taskDocs.ts';
import type { ReminderConfig, Task } from '#core/schema/Task.ts';
import { currentOwner } from '#core/shared/SharedCommon.ts';
import type { DateSheetResult } from '#tasks/DateSheetResult.ts';
import type { TaskRef } from '#tasks/TaskRef.ts';
import {
  END_BEFORE_START,
  ok,
  REPEAT_REQUIRES_TIME,
  SCHEDULE_WRITE_FAILED,
  TASK_NOT_FOUND,
  type TaskFailure,
  type TaskResult,
} from '#tasks/TaskResult.ts';
import { cleanTimeAndReminder, updateTimeAndReminder } from '#tasks/recurring/changeTask.ts';
import { updateRecurringTask } from '#tasks/recurring/updateRecurringTask.ts';
import { mergeReminderConfig } from '#tasks/reminders/reminderRules.ts';
import { syncTaskNotificationAfterCommit } from '#tasks/reminders/syncTaskNotificationAfterCommit.ts';
import { materializeInTx } from '#tasks/resolveTask.ts';
import { runWrite } from '#tasks/runWrite.ts';
import { refersToMaster } from './setStatus.ts';
import { tellUpdated, writeTask } from './writeTask.ts';

/** Moves this task alone, also when it is one of a series. Masters need a whole schedule: their series follows it. */
export function setTime(ref: TaskRef, { time, isWhole }: { time: Date; isWhole: boolean }): TaskResult<Task> {
  if (refersToMaster(ref)) return TASK_NOT_FOUND;
  return writeTask(ref, (task, tx) => {
    // Reminders of whole days and of clock times have nothing in common.
    const reminderConfig = isWhole === task.isWhole ? task.reminderConfig : {};
    const schedule = { time, isWhole, reminderConfig, repeatInfo: { repeat: task.repeat } };
    updateTimeAndReminder(currentOwner().realm, task, schedule);
    tellUpdated(tx, task, ['time']);
  });
}

/** Gives the task that carries the schedule from now on: that of a day of a series is the series' own. */
export function setSchedule(ref: TaskRef, schedule: DateSheetResult): TaskResult<Task> {
  const refusal = refuseRepeat(schedule.repeatInfo.repeat, schedule.time, schedule.endDate);
  if (refusal) return refusal;
  const { realm } = currentOwner();
  const write = () =>
    runWrite((tx) => {
      const edited = materializeInTx(ref);
      const task = edited && updateRecurringTask(realm, edited, schedule);
      if (!task) return TASK_NOT_FOUND;
      tellUpdated(tx, task, ['time', 'repeat']);
      return ok(task);
    });
  // Inside another write only a throw undoes what is half done.
  if (realm.isInTransaction) return write();
  try {
    return write();
  } catch (error) {
    AppLogger.warn('【TaskService.setSchedule】写入失败', error);
    return SCHEDULE_WRITE_FAILED;
  }
}

/** A task without a date has nothing to ring for and stays as it is. */
export const setReminder = (ref: TaskRef, reminder: ReminderConfig): TaskResult<Task> =>
  writeTask(ref, (task, tx) => {
    if (!task.time) return;
    updateTaskDoc(task, { reminderConfig: mergeReminderConfig(task.time, reminder, task.dateOnly) });
    syncTaskNotificationAfterCommit(tx, task._id);
    tellUpdated(tx, task, ['reminderConfig']);
  });

export const clearSchedule = (ref: TaskRef): TaskResult<Task> =>
  writeTask(ref, (task, tx) => {
    cleanTimeAndReminder(currentOwner().realm, task);
    tellUpdated(tx, task, ['time', 'reminderConfig', 'repeat']);
  });

type Day = DateInput | null | undefined;

/** A repeat needs a first day, and an end that doesn't lie before it. null when there is nothing against it. */
export function refuseRepeat(repeat: number, first: Day, last: Day): TaskFailure | null {
  if (!repeat) return null;
  if (!first) return REPEAT_REQUIRES_TIME;
  return last && dayOf(last) < dayOf(first) ? END_BEFORE_START : null;
}

const dayOf = (date: DateInput) => formatDateToYMD(toDate(date));
