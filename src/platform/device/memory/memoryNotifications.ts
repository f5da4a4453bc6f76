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
  /** Those that fell due and were not cancelled since. */
  getShown(): Promise<TriggerNotification[]>;
}

export function memoryNotifications(now: () => number): MemoryNotifications {
  const channels = new Map<string, NotificationChannel>();
  const shown = new Map<string, TriggerNotification>();
  const schedule = new NotificationSchedule({
    pending: memoryPendingNotifications(),
    show: async (notification) => void shown.set(notification.id, notification),
    now,
    setAlarm: () => {},
  });

  const notifications: MemoryNotifications = {
    alarmSounds: [],
    getAlarmSounds: async () => notifications.alarmSounds,
    getPermission: async () => 'granted',
    requestPermission: async () => 'granted',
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
    onPress: () => () => {},
    async getShown() {
      await schedule.showDue();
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
