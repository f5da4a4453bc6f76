// Notifications of a browser: in time while a window is open, else at the next start, with the time that they were meant for.
import {
  type NotificationPermission,
  type NotificationPress,
  type Notifications,
  NotificationSchedule,
  type PendingNotifications,
  type TriggerNotification,
} from '#platform/device/Notifications.ts';
import type { DeviceDatabase } from './deviceDatabase.ts';
import { getServiceWorker, notificationPresses, pressOf, shownNotifications } from './serviceWorker.ts';

/** Milliseconds. A browser lets the user leave the question open; whoever asked must not wait for ever. */
const LONGEST_QUESTION = 20_000;

const isSupported = 'Notification' in globalThis;

function currentPermission(): NotificationPermission {
  if (!isSupported) return 'absent';
  return Notification.permission === 'default' ? 'undecided' : Notification.permission;
}

async function shownByWorker(): Promise<Notification[]> {
  // An iPhone's service worker has no such call either, unless the app is installed.
  const worker = isSupported ? await getServiceWorker() : null;
  return worker ? shownNotifications.get(worker) : [];
}

export function browserNotifications(database: DeviceDatabase): Notifications {
  const presses = notificationPresses(database);
  /** Shown without a service worker, by id. */
  const shownHere = new Map<string, Notification>();
  /** The one that the user has before them. */
  let question: Promise<unknown> | null = null;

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

  const allShown = async () => [...(await shownByWorker()), ...shownHere.values()];

  async function closeShown(id?: string) {
    for (const notification of await allShown()) {
      const { id: shownId } = pressOf(notification);
      if (id !== undefined && id !== shownId) continue;
      notification.close();
      shownHere.delete(shownId);
    }
  }

  return {
    getAlarmSounds: () => Promise.resolve([]),
    getPermission: () => Promise.resolve(currentPermission()),
    async requestPermission() {
      if (currentPermission() !== 'undecided') return currentPermission();
      question ??= Notification.requestPermission().finally(() => {
        question = null;
      });
      await Promise.race([question, new Promise((resolve) => setTimeout(resolve, LONGEST_QUESTION))]);
      return currentPermission();
    },
    async createChannel(channel) {
      await (await database()).put('notificationChannels', channel);
    },
    async schedule(notification) {
      if (!isSupported) throw new Error('This browser shows no notifications.');
      await schedule.schedule(notification);
      await closeShown(notification.id);
    },
    getPending: () => schedule.getPending(),
    getShown: async () => (await allShown()).map(pressOf),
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

/** Milliseconds. Timers stand still while the machine sleeps and don't see the clock change: look at it at least this often. */
const LONGEST_WAIT = 60_000;

/**
 * A timer for an instant on the wall clock, however far away. Gives the function that sets the alarm to an instant (epoch
 * milliseconds) or, with null, switches it off.
 */
export function alarm(ring: () => void): (timestamp: number | null) => void {
  let timer: ReturnType<typeof setTimeout> | undefined;
  return function set(timestamp) {
    clearTimeout(timer);
    if (timestamp === null) return;
    const wait = timestamp - Date.now();
    timer = setTimeout(
      () => (timestamp > Date.now() ? set(timestamp) : ring()),
      Math.min(Math.max(wait, 0), LONGEST_WAIT),
    );
  };
}

/** Milliseconds. Browsers delay the timers of hidden windows by up to a minute; that isn't worth a word. */
const TOLERANCE = 120_000;

const twoDigits = (number: number) => String(number).padStart(2, '0');

/** The text of a notification that comes late says when it was meant to come. */
export function withMissedTime({ body, timestamp }: TriggerNotification, now: number): string {
  if (now - timestamp < TOLERANCE) return body;
  const time = new Date(timestamp);
  const day = `${twoDigits(time.getMonth() + 1)}月${twoDigits(time.getDate())}日`;
  return `${body}\n提醒时间：${day} ${twoDigits(time.getHours())}:${twoDigits(time.getMinutes())}`;
}

/** Pending notifications in IndexedDB, where they outlive the window. */
function browserPendingNotifications(database: DeviceDatabase): PendingNotifications {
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
