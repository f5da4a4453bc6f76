// Notifications of a browser: in time while a window is open, else at the next start, with the time that they were meant for.
import { alarm } from './alarm.ts';
import type { DeviceDatabase } from './deviceDatabase.ts';
import { browserPendingNotifications } from './browserPendingNotifications.ts';
import { notificationPresses } from './notificationPresses.ts';
import type {
  NotificationPermission,
  NotificationPress,
  Notifications,
  TriggerNotification,
} from './Notifications.ts';
import { NotificationSchedule } from './NotificationSchedule.ts';
import { getServiceWorker } from './serviceWorker.ts';
import { shownNotifications } from './shownNotifications.ts';
import { withMissedTime } from './withMissedTime.ts';

/** Milliseconds. A browser lets the user leave the question open; whoever asked must not wait for ever. */
const LONGEST_QUESTION = 20_000;

const isSupported = 'Notification' in globalThis;

function currentPermission(): NotificationPermission {
  if (!isSupported) return 'absent';
  return Notification.permission === 'default' ? 'undecided' : Notification.permission;
}

export function browserNotifications(database: DeviceDatabase): Notifications {
  const presses = notificationPresses(database);
  /** Shown without a service worker, by id. */
  const shownHere = new Map<string, Notification>();
  let isAsking = false;

  async function show(notification: TriggerNotification) {
    // As on a phone: what falls due while notifications are forbidden is gone.
    if (currentPermission() !== 'granted') return;
    const { id, title, data, channelId, timestamp } = notification;
    const channel = await (await database()).get('notificationChannels', channelId);
    const press: NotificationPress = { id, data, timestamp };
    const options = {
      body: withMissedTime(notification, Date.now()),
      tag: id,
      // Else the next time of a task whose last notification still stands there would pass in silence.
      renotify: true,
      data: press,
      timestamp,
      requireInteraction: channel?.importance === 'high',
      // A browser's pattern begins with a vibration.
      ...(channel?.vibrationPattern && { vibrate: [0, ...channel.vibrationPattern] }),
    };
    const worker = await getServiceWorker();
    if (worker?.active) {
      await shownNotifications.add(worker, title, options);
      return;
    }
    const shown = new Notification(title, options);
    shownHere.set(id, shown);
    shown.addEventListener('click', () => {
      shown.close();
      window.focus();
      void presses.add(press);
    });
  }

  const schedule = new NotificationSchedule({
    pending: browserPendingNotifications(database),
    show,
    now: () => Date.now(),
    setAlarm: alarm(() => void schedule.showDue()),
  });
  if (isSupported) void schedule.showDue();

  async function closeShown(id?: string) {
    const worker = await getServiceWorker();
    const filter = id === undefined ? {} : { tag: id };
    const shown = worker ? await shownNotifications.get(worker, filter) : [];
    for (const notification of shown) notification.close();
    for (const [key, notification] of shownHere) {
      if (id !== undefined && id !== key) continue;
      notification.close();
      shownHere.delete(key);
    }
  }

  return {
    getAlarmSounds: () => Promise.resolve([]),
    getPermission: () => Promise.resolve(currentPermission()),
    async requestPermission() {
      if (currentPermission() !== 'undecided' || isAsking) return currentPermission();
      isAsking = true;
      const answer = Notification.requestPermission().finally(() => {
        isAsking = false;
      });
      await Promise.race([answer, new Promise((resolve) => setTimeout(resolve, LONGEST_QUESTION))]);
      return currentPermission();
    },
    getChannel: async (id) => (await (await database()).get('notificationChannels', id)) ?? null,
    async createChannel(channel) {
      await (await database()).put('notificationChannels', channel);
    },
    deleteChannel: async (id) => (await database()).delete('notificationChannels', id),
    async schedule(notification) {
      if (!isSupported) throw new Error('This browser shows no notifications.');
      await schedule.schedule(notification);
    },
    getPending: () => schedule.getPending(),
    async cancel(id) {
      await schedule.cancel(id);
      await closeShown(id);
    },
    async cancelAll() {
      await schedule.cancelAll();
      await presses.clear();
      await closeShown();
    },
    onPress: (listener) => presses.subscribe(listener),
  };
}
