// The app's service worker: it answers while no window is open, shows notifications and takes the presses on them.
import type { NotificationPress } from '#platform/device/Notifications.ts';
import { listeners } from '#platform/listeners.ts';
import { browserWindows } from './browserWindow.ts';
import type { DeviceDatabase } from './deviceDatabase.ts';

/** Does nothing during development, where it would serve old files, and where the browser has no workers. */
export async function startServiceWorker(): Promise<void> {
  if (!import.meta.env.PROD || !('serviceWorker' in navigator)) return;
  try {
    await navigator.serviceWorker.register(`${import.meta.env.BASE_URL}sw.js`);
  } catch (error) {
    console.warn('Service Worker 启动失败:', error);
  }
}

/**
 * Fetches the newest build and starts it. The worker of an open window gives way to no other, but it serves the page of the next
 * build as soon as that is there (`public/sw-offline.js`).
 */
export async function installUpdate(): Promise<boolean> {
  const registration = await getServiceWorker();
  // Without a network there would be an empty page.
  if (!registration) await fetch(import.meta.env.BASE_URL, { cache: 'no-store' });
  else if (!(await fetchNextBuild(registration))) return false;
  location.reload();
  return true;
}

async function fetchNextBuild(registration: ServiceWorkerRegistration): Promise<boolean> {
  await registration.update();
  const { installing, waiting } = registration;
  if (!installing) return waiting !== null;
  const { promise, resolve, reject } = Promise.withResolvers<void>();
  installing.addEventListener('statechange', () => {
    if (installing.state === 'installed') resolve();
    else if (installing.state === 'redundant') reject(new Error('The new build did not arrive whole.'));
  });
  await promise;
  return true;
}

/** null where none is registered; it may still be starting. */
export async function getServiceWorker(): Promise<ServiceWorkerRegistration | null> {
  // Typed as always there, but browsers leave it out on insecure addresses.
  const workers: ServiceWorkerContainer | undefined = navigator.serviceWorker;
  return (await workers?.getRegistration()) ?? null;
}

/** Android has a limit for each app, the browser among them, and drops for good what goes beyond it. */
const MOST_STANDING = 20;

/** What a press on it hands over. iPhones don't tell the tag, so the id has to come from here. */
export const pressOf = (notification: Notification): NotificationPress =>
  notification.data as NotificationPress;

const inTurn = <T>(call: () => Promise<T>): Promise<T> => browserWindows.inTurn('notifications', call);

/**
 * The notifications that the service worker shows. Asked for them while it brings up another one, Chromium forgets that one,
 * and a press on it does nothing. So these calls wait for each other, in all windows.
 */
export const shownNotifications = {
  /** The oldest make room for it. */
  add: (worker: ServiceWorkerRegistration, title: string, options: NotificationOptions): Promise<void> =>
    inTurn(async () => {
      const standing = await worker.getNotifications();
      const inOrder = standing.toSorted((one, other) => pressOf(one).timestamp - pressOf(other).timestamp);
      for (const notification of inOrder.slice(0, 1 - MOST_STANDING)) notification.close();
      await worker.showNotification(title, options);
    }),

  get: (worker: ServiceWorkerRegistration): Promise<Notification[]> =>
    inTurn(() => worker.getNotifications()),
};

/**
 * Presses on notifications wait in the database until somebody listens. The service worker (`public/sw-notifications.js`) puts
 * them there too, also while no window is open, and then sends the window a message.
 */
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
