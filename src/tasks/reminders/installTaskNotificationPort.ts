// Connects the task engine with the notifications of this device.
import { taskNotificationPort } from './taskNotificationPort.ts';
import { cleanTaskNotificationById, updateTaskNotification } from './taskNotifications.ts';

/** Called once, before any screen shows. */
export function installTaskNotificationPort(): void {
  taskNotificationPort.fill({
    update: (taskId, body, reminderDate) =>
      updateTaskNotification({ _id: taskId, title: body }, reminderDate),
    cleanById: cleanTaskNotificationById,
  });
}
