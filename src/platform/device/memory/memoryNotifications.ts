// Notifications without a screen: what has fallen due counts as shown. Time passes as the given clock says.
import {
  type NotificationChannel,
  type Notifications,
  NotificationSchedule,
  type PendingNotifications,
  type TriggerNotification,
} from '#platform/device/Notifications.ts';

export interface MemoryNotifications extends Notifications {
  alarmSounds: string[];
  getChannel(id: string): NotificationChannel | undefined;
  /** Those that fell due and were not cancelled since. */
  getShown(): Promise<TriggerNotification[]>;
}

export function memoryNotifications(now: () => number): MemoryNotifications {
  const channels = new Map<string, NotificationChannel>();
  const shown = new Map<string, TriggerNotification>();
  const pending = memoryPendingNotifications();
  const schedule = new NotificationSchedule({
    pending,
    show: async () => {},
    now,
    setAlarm: () => {},
  });

  const notifications: MemoryNotifications = {
    alarmSounds: [],
    getAlarmSounds: async () => notifications.alarmSounds,
    getPermission: async () => 'granted',
    requestPermission: async () => 'granted',
    getChannel: (id) => channels.get(id),
    createChannel: async (channel) => void channels.set(channel.id, channel),
    async schedule(notification) {
      await schedule.schedule(notification);
      shown.delete(notification.id);
    },
    getPending: () => schedule.getPending(),
    async cancel(id) {
      await schedule.cancel(id);
      shown.delete(id);
    },
    async cancelAll() {
      await schedule.cancelAll();
      shown.clear();
    },
    onPress: () => () => {},
    async getShown() {
      for (const notification of await pending.takeDue(now())) shown.set(notification.id, notification);
      return [...shown.values()];
    },
  };
  return notifications;
}

export function memoryPendingNotifications(): PendingNotifications {
  const pending = new Map<string, TriggerNotification>();
  return {
    getAll: async () => [...pending.values()],
    put: async (notification) => void pending.set(notification.id, notification),
    remove: async (id) => void pending.delete(id),
    clear: async () => pending.clear(),
    async takeDue(now) {
      const due = [...pending.values()].filter(({ timestamp }) => timestamp <= now);
      for (const { id } of due) pending.delete(id);
      return due;
    },
  };
}
