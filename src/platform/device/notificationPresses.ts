// Presses on notifications wait in the database until somebody listens. The service worker (`public/sw-notifications.js`)
// puts them there too, also while no window is open, and then sends the window a message.
import type { DeviceDatabase } from './deviceDatabase.ts';
import { listeners } from './listeners.ts';
import type { NotificationPress } from './Notifications.ts';

export function notificationPresses(database: DeviceDatabase) {
  const { subscribe, notify } = listeners<NotificationPress>();
  let listenerCount = 0;

  async function handOver() {
    const transaction = (await database()).transaction('notificationPresses', 'readwrite');
    const waiting = await transaction.store.getAll();
    if (listenerCount === 0) return;
    await Promise.all([transaction.store.clear(), transaction.done]);
    waiting.forEach(notify);
  }

  navigator.serviceWorker?.addEventListener('message', ({ data }) => {
    if (data === 'notification-press') void handOver();
  });
  navigator.serviceWorker?.startMessages();

  return {
    subscribe(listener: (press: NotificationPress) => void) {
      const end = subscribe(listener);
      listenerCount += 1;
      void handOver();
      return () => {
        end();
        listenerCount -= 1;
      };
    },
    async add(press: NotificationPress) {
      await (await database()).add('notificationPresses', press);
      await handOver();
    },
    clear: async () => (await database()).clear('notificationPresses'),
  };
}
