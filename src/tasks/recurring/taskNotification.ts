// Keeps the notification of a task in step with what was committed.
import { queryTaskDoc } from '#core/records/taskDocs.ts';
import { taskNotificationPort } from '../reminders/taskNotificationPort.ts';
import type { WriteTx } from '../runWrite.ts';
import { isOpen } from '../taskStatus.ts';

/** Once per task and transaction, however many changes the task saw. */
export function syncTaskNotificationAfterCommit(tx: WriteTx, taskId: string): void {
  tx.afterCommitOnce(`notification:${taskId}`, () => syncTaskNotification(taskId));
}

async function syncTaskNotification(taskId: string): Promise<void> {
  const task = queryTaskDoc(taskId);
  const reminderDate = task?.reminderConfig.reminderDate;
  if (task?.time && reminderDate && isOpen(task)) {
    await taskNotificationPort.update(taskId, task.title, reminderDate);
  } else {
    await taskNotificationPort.cleanById(taskId);
  }
}
