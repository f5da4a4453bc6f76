// Through it the task engine keeps each task's notification in step, without knowing the device.
import { port } from '#platform/port.ts';

export const taskNotificationPort = port<{
  /** Replaces the task's notification. Gives its id, or an empty text when the task has none now. */
  update(taskId: string, body: string, reminderDate: Date): Promise<string>;
  cleanById(taskId: string): Promise<void>;
}>('taskNotification');
