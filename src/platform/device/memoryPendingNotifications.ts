// Pending notifications in memory.
import type { TriggerNotification } from './Notifications.ts';
import type { PendingNotifications } from './NotificationSchedule.ts';

export function memoryPendingNotifications(): PendingNotifications {
  const pending = new Map<string, TriggerNotification>();
  return {
    getAll: async () => [...pending.values()],
    put: async (notification) => void pending.set(notification.id, notification),
    remove: async (id) => void pending.delete(id),
    clear: async () => pending.clear(),
    // Removes what it gives back, so nothing is taken twice. A timestamp equal to now is due: at
    // 1000, those of 999 and 1000 are taken and 1001 stays.
    async takeDue(now) {
      const due = [...pending.values()].filter(({ timestamp }) => timestamp <= now);
      for (const { id } of due) pending.delete(id);
      return due;
    },
  };
}
