// The notifications that the service worker shows. Asked for them while it brings up another one, Chromium forgets that
// one, and a press on it does nothing. So these calls wait for each other, in all windows.
import { browserWindows } from './browserWindows.ts';

const inTurn = <T>(call: () => Promise<T>): Promise<T> => browserWindows.inTurn('notifications', call);

export const shownNotifications = {
  add: (worker: ServiceWorkerRegistration, title: string, options: NotificationOptions): Promise<void> =>
    inTurn(() => worker.showNotification(title, options)),

  get: (worker: ServiceWorkerRegistration, filter?: GetNotificationOptions): Promise<Notification[]> =>
    inTurn(() => worker.getNotifications(filter)),
};
