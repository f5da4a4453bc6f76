// Withdraws the notifications of tasks that another device deleted, finished or silenced.
import { session } from '#core/ports.ts';
import { queryModel } from '#core/records/recordLayer.ts';
import { SharedCommon } from '#core/shared/SharedCommon.ts';
import { Task } from '#core/schema/Task.ts';
import { followAccount } from './followAccount.ts';
import { ringsAt } from './reminderRules.ts';
import { cleanTaskNotificationById, getAllNoti, notifiedTaskId } from './taskNotifications.ts';

export async function checkedAndCleanNotification(): Promise<void> {
  const { realm } = SharedCommon;
  if (!realm) return;
  // Taken before the first wait, so that a sign-out while the list is read already counts.
  const isCurrent = followAccount(realm, session.getUid());
  const taskIds = new Set((await getAllNoti()).map(notifiedTaskId));
  for (const taskId of taskIds) {
    // Asked on each turn, since reading the list or withdrawing the one before may have waited.
    if (!isCurrent()) return;
    if (!taskId) continue;
    const task = queryModel(Task, taskId, { realm });
    // An instant that has passed is still an instant: only a task that is gone, done or without a
    // reminder loses its notification.
    if (!task || !ringsAt(task)) await cleanTaskNotificationById(taskId);
  }
}
