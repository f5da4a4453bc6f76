// New tasks, from given fields or as the copy of another task.
import { hashedId } from '#core/records/hashedId.ts';
import {
  type CheckItem,
  copyOfCheck,
  createTaskDoc,
  updateTaskDoc,
  type NewTask,
} from '#core/records/taskDocs.ts';
import { Task } from '#core/schema/Task.ts';
import type { Database } from '#platform/objectdb/Database.ts';
import { newObjectId } from '#platform/objectdb/objectId.ts';
import { hasRung, mergeReminderConfig } from '#tasks/reminders/reminderRules.ts';
import { runWrite } from '#tasks/runWrite.ts';
import { TaskStatus } from '#tasks/taskStatus.ts';
import { syncTaskNotificationAfterCommit } from '#tasks/reminders/syncTaskNotificationAfterCommit.ts';

/** Stores the task with its reminder worked out. A master never rings: its reminder is a template. */
export function createTaskDocEnhance(data: NewTask): Task {
  return runWrite((tx) => {
    const { time, status, dateOnly, reminderConfig } = data;
    const rings = time && status !== TaskStatus.RecurringSource;
    const task = createTaskDoc(
      rings ? { ...data, reminderConfig: mergeReminderConfig(time, reminderConfig, dateOnly) } : data,
    );
    // A day of a series can ring before it is stored.
    if (rings && task.reminderConfig.reminderDate && !hasRung(task))
      syncTaskNotificationAfterCommit(tx, task._id);
    return task;
  });
}

export const createTaskFromCopy = (database: Database, source: Task, changes?: Partial<NewTask>): Task =>
  createTaskDocEnhance(copyOfTask(database, source, changes));

/** A copy with check items of its own, to be stored. The time stamps are those of now unless they are given. */
export function copyOfTask(database: Database, source: Task, changes: Partial<NewTask> = {}): NewTask {
  const _id = changes._id ?? newObjectId();
  const now = new Date();
  return {
    ...fieldsOf(database, source),
    createdAt: now,
    updatedAt: now,
    ...changes,
    _id,
    subTasks: source.subTasks.map((item) => copyOfItem(item, _id)),
  };
}

/** The check item that stands for this one on a copy of its task. Its id is the same on every device. */
export const copyOfItem = (item: CheckItem, taskId: string): CheckItem => ({
  ...copyOfCheck(item),
  subId: hashedId(`${taskId} ${item.subId}`),
});

/** Gives a task the check items of another one, all open again. */
export function createCheckListFromTask(from: Task, to: Task): void {
  const subTasks = from.subTasks.map((item) => ({
    ...copyOfItem(item, to._id),
    status: TaskStatus.Normal,
    updatedAt: new Date(),
  }));
  updateTaskDoc(to, { subTasks });
}

/** A linked record may not have arrived yet; its id is copied all the same. */
function fieldsOf(database: Database, task: Task): NewTask {
  const fields = Object.entries(Task.props).map(([name, { kind }]) => [
    name,
    kind === 'link' ? database.linkId(task, name) : task[name as keyof Task],
  ]);
  return Object.fromEntries(fields) as NewTask;
}
