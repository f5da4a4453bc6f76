// Keeps the notification of a task in step with what was committed.
import { queryTaskDoc } from '#core/records/taskDocs.ts';
import type { WriteTx } from '#tasks/runWrite.ts';
import { ringsAt } from './reminderRules.ts';
import { cleanTaskNotificationById, updateTaskNotification } from './taskNotifications.ts';

/** Once per task and transaction, however many changes the task saw. */
export function syncTaskNotificationAfterCommit(tx: WriteTx, taskId: string): void {
  tx.afterCommitOnce(`notification:${taskId}`, () => syncTaskNotification(taskId));
}

async function syncTaskNotification(taskId: string): Promise<void> {
  const task = queryTaskDoc(taskId);
  const date = task && ringsAt(task);
  if (date) {
    const { title, reminderConfig, recurringTaskId } = task;
    await updateTaskNotification({ _id: taskId, title, reminderConfig, recurringTaskId }, date);
  } else {
    await cleanTaskNotificationById(taskId);
  }
}
