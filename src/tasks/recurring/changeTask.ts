// Changes of one task that its notification must follow: date, status, deletion.
import { formatDateToYMD } from '#core/dates/day.ts';
import { RepeatType } from '#core/dates/repeat/repeatInfo.ts';
import { type CheckItem, copyOfCheck, deleteTaskDoc, updateTaskDoc } from '#core/records/taskDocs.ts';
import type { Task } from '#core/schema/Task.ts';
import type { Database } from '#platform/objectdb/Database.ts';
import type { DateSheetResult } from '#tasks/DateSheetResult.ts';
import { mergeReminderConfig } from '#tasks/reminders/reminderRules.ts';
import { runWrite } from '#tasks/runWrite.ts';
import { getSortTimeFromDate } from '#tasks/order/taskSort.ts';
import { isMaster, TaskStatus } from '#tasks/taskStatus.ts';
import { syncTaskNotificationAfterCommit } from '#tasks/reminders/syncTaskNotificationAfterCommit.ts';

type TaskSchedule = Pick<DateSheetResult, 'time' | 'isWhole' | 'reminderConfig' | 'repeatInfo'>;

/** The fields that follow from a date, the reminder among them. */
export const scheduleFields = (
  time: Date,
  isWhole: boolean,
  reminderConfig: DateSheetResult['reminderConfig'],
) => ({
  time,
  isWhole,
  sortTime: getSortTimeFromDate(time, isWhole),
  sortRank: null,
  reminderConfig: mergeReminderConfig(time, reminderConfig, isWhole ? formatDateToYMD(time) : null),
});

export function updateTimeAndReminder(database: Database, task: Task, schedule: TaskSchedule): void {
  const { time, isWhole, reminderConfig, repeatInfo } = schedule;
  if (!time) {
    cleanTimeAndReminder(database, task);
    return;
  }
  runWrite((tx) => {
    updateTaskDoc(task, { ...scheduleFields(time, isWhole, reminderConfig), repeat: repeatInfo.repeat });
    syncTaskNotificationAfterCommit(tx, task._id);
  }, database);
}

export function updateTimeOnly(database: Database, task: Task, time: Date): void {
  const { isWhole, repeat, reminderConfig } = task;
  updateTimeAndReminder(database, task, {
    time,
    isWhole: isWhole ?? true,
    reminderConfig,
    repeatInfo: { repeat },
  });
}

/**
 * Takes the date away. An occurrence leaves its series: no list shows the members of a series, and no day view a task
 * without a date. The record of its day stays, so that the day is not filled again.
 */
export function cleanTimeAndReminder(database: Database, task: Task): void {
  runWrite((tx) => {
    updateTaskDoc(task, {
      time: null,
      sortTime: null,
      sortRank: null,
      isWhole: true,
      repeat: RepeatType.None,
      reminderConfig: {},
      ...(!isMaster(task) && outsideSeries),
    });
    syncTaskNotificationAfterCommit(tx, task._id);
  }, database);
}

/** The fields of a task that belongs to no series. */
export const outsideSeries = { recurringTaskId: null, generatedAt: null, generatedDateOnly: null };

/** Finishing or reopening a task does the same to its check items; abandoning leaves them. */
export function updateTaskStatusPure(task: Task, status: number): void {
  const itemStatus = status === TaskStatus.Finished ? TaskStatus.Finished : TaskStatus.Normal;
  const follow = (item: CheckItem): CheckItem =>
    item.status === itemStatus ? item : { ...copyOfCheck(item), status: itemStatus, updatedAt: new Date() };
  runWrite((tx) => {
    const isFollowed = status !== TaskStatus.Abandoned;
    updateTaskDoc(task, { status, ...(isFollowed && { subTasks: task.subTasks.map(follow) }) });
    syncTaskNotificationAfterCommit(tx, task._id);
  });
}

export const deleteOneTask = (database: Database, task: Task): void => deleteTasks(database, [task]);

export function deleteTasks(database: Database, tasks: Iterable<Task>): void {
  runWrite((tx) => {
    for (const task of tasks) {
      deleteTaskDoc(task);
      syncTaskNotificationAfterCommit(tx, task._id);
    }
  }, database);
}
