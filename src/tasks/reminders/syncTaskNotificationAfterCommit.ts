// Keeps the notification of a task in step with what was committed.
import { queryTaskDoc } from '#core/records/taskDocs.ts';
import { port } from '#platform/port.ts';
import type { WriteTx } from '#tasks/runWrite.ts';
import { ringsAt } from './reminderRules.ts';

/** The notifications of this device, which the task engine doesn't know. */
export const taskNotificationPort = port<{
  /** Replaces the task's notification. Gives its id, or an empty text when the task has none now. */
  update(taskId: string, body: string, reminderDate: Date, recurringTaskId: string | null): Promise<string>;
  cleanById(taskId: string): Promise<void>;
}>('taskNotification');

/** Once per task and transaction, however many changes the task saw. */
export function syncTaskNotificationAfterCommit(tx: WriteTx, taskId: string): void {
  tx.afterCommitOnce(`notification:${taskId}`, () => syncTaskNotification(taskId));
}

async function syncTaskNotification(taskId: string): Promise<void> {
  const task = queryTaskDoc(taskId);
  const date = task && ringsAt(task);
  if (date) await taskNotificationPort.update(taskId, task.title, date, task.recurringTaskId);
  else await taskNotificationPort.cleanById(taskId);
}
