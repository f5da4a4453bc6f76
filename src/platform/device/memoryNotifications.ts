// Notifications without a screen: what has fallen due counts as shown. Time passes as the given clock says.
import { listeners } from './listeners.ts';
import { memoryPendingNotifications } from './memoryPendingNotifications.ts';
import type {
  NotificationChannel,
  NotificationPermission,
  NotificationPress,
  Notifications,
  TriggerNotification,
} from './Notifications.ts';
import { NotificationSchedule } from './NotificationSchedule.ts';

export interface MemoryNotifications extends Notifications {
  permission: NotificationPermission;
  /** What `requestPermission` turns "undecided" into. */
  answer: NotificationPermission;
  alarmSounds: string[];
  /** Those that fell due and were not cancelled since. */
  getShown(): Promise<TriggerNotification[]>;
  press(press: NotificationPress): void;
}

export function memoryNotifications(now: () => number): MemoryNotifications {
  const channels = new Map<string, NotificationChannel>();
  const shown = new Map<string, TriggerNotification>();
  const presses = listeners<NotificationPress>();
  const earlyPresses: NotificationPress[] = [];
  let isListenedTo = false;
  const schedule = new NotificationSchedule({
    pending: memoryPendingNotifications(),
    show: async (notification) => void shown.set(notification.id, notification),
    now,
    setAlarm: () => {},
  });

  const notifications: MemoryNotifications = {
    permission: 'granted',
    answer: 'granted',
    alarmSounds: [],
    getAlarmSounds: async () => notifications.alarmSounds,
    getPermission: async () => notifications.permission,
    async requestPermission() {
      if (notifications.permission === 'undecided') notifications.permission = notifications.answer;
      return notifications.permission;
    },
    getChannel: async (id) => channels.get(id) ?? null,
    createChannel: async (channel) => void channels.set(channel.id, channel),
    deleteChannel: async (id) => void channels.delete(id),
    schedule: (notification) => schedule.schedule(notification),
    getPending: () => schedule.getPending(),
    async cancel(id) {
      await schedule.cancel(id);
      shown.delete(id);
    },
    async cancelAll() {
      await schedule.cancelAll();
      shown.clear();
    },
    onPress(listener) {
      isListenedTo = true;
      const end = presses.subscribe(listener);
      earlyPresses.splice(0).forEach(presses.notify);
      return end;
    },
    async getShown() {
      await schedule.showDue();
      return [...shown.values()];
    },
    press(press) {
      if (isListenedTo) presses.notify(press);
      else earlyPresses.push(press);
    },
  };
  return notifications;
}
