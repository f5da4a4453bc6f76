// A device that rings for the tasks of a test.
import { device } from '#platform/device/device.ts';
import { createMemoryDevice, type MemoryDevice } from '#platform/device/memory/memoryDevice.ts';
import type { TriggerNotification } from '#platform/device/Notifications.ts';
import {
  cleanTaskNotification,
  cleanTaskNotificationById,
  getAllNoti,
} from '#tasks/reminders/taskNotifications.ts';

export async function fillRingingDevice(): Promise<MemoryDevice> {
  const memory = createMemoryDevice();
  device.fill(memory);
  // Orders of the test before may still be on their way.
  await cleanTaskNotification();
  return memory;
}

/** Orders to the device run one after another: this one comes when the others are done. */
export const ordersDone = (): Promise<void> => cleanTaskNotificationById('none');

/** Those still to come. */
export async function pendingNotifications(): Promise<TriggerNotification[]> {
  await ordersDone();
  return getAllNoti();
}
