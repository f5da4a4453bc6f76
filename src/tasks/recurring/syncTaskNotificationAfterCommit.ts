// Keeps the notification of a task in step with what was committed.
import { queryTaskDoc } from '#core/records/taskDocs.ts';
import { ringsAt } from '#tasks/reminders/reminderRules.ts';
import { taskNotificationPort } from '#tasks/reminders/taskNotificationPort.ts';
import type { WriteTx } from '#tasks/runWrite.ts';

/** Once per task and transaction, however many changes the task saw. */
export function syncTaskNotificationAfterCommit(tx: WriteTx, taskId: string): void {
  tx.afterCommitOnce(`notification:${taskId}`, () => syncTaskNotification(taskId));
}

async function syncTaskNotification(taskId: string): Promise<void> {
  const task = queryTaskDoc(taskId);
  const date = task && ringsAt(task);
  if (date) await taskNotificationPort.update(taskId, task.title, date);
  else await taskNotificationPort.cleanById(taskId);
}
