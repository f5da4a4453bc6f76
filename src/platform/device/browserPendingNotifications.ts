// Pending notifications in IndexedDB, where they outlive the window.
import type { DeviceDatabase } from './deviceDatabase.ts';
import type { PendingNotifications } from './NotificationSchedule.ts';

export function browserPendingNotifications(database: DeviceDatabase): PendingNotifications {
  return {
    getAll: async () => (await database()).getAll('pendingNotifications'),
    async put(notification) {
      await (await database()).put('pendingNotifications', notification);
    },
    remove: async (id) => (await database()).delete('pendingNotifications', id),
    clear: async () => (await database()).clear('pendingNotifications'),
    async takeDue(now) {
      // One transaction, so that of several windows only one shows a notification.
      const transaction = (await database()).transaction('pendingNotifications', 'readwrite');
      const due = await transaction.store.index('timestamp').getAll(IDBKeyRange.upperBound(now));
      await Promise.all([...due.map(({ id }) => transaction.store.delete(id)), transaction.done]);
      return due;
    },
  };
}
