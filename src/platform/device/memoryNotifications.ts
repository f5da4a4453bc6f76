// Notifications without a screen: what has fallen due counts as shown. Time passes as the given clock says.
import { memoryPendingNotifications } from './memoryPendingNotifications.ts';
import type { NotificationChannel, Notifications, TriggerNotification } from './Notifications.ts';
import { NotificationSchedule } from './NotificationSchedule.ts';

export interface MemoryNotifications extends Notifications {
  alarmSounds: string[];
  /** Those that fell due and were not cancelled since. */
  getShown(): Promise<TriggerNotification[]>;
}

export function memoryNotifications(now: () => number): MemoryNotifications {
  const channels = new Map<string, NotificationChannel>();
  const shown = new Map<string, TriggerNotification>();
  // A notification is first kept as pending. Once the schedule shows it, it lands in the map of
  // shown ones, where a later one with the same id takes its place.
  const schedule = new NotificationSchedule({
    pending: memoryPendingNotifications(),
    show: async (notification) => void shown.set(notification.id, notification),
    now,
    // No alarm wakes the schedule here, so getShown has to ask it for what is due before reading
    // the map.
    setAlarm: () => {},
  });

  const notifications: MemoryNotifications = {
    alarmSounds: [],
    // Read from the object at each call, so a test may also assign a new list to alarmSounds
    // later.
    getAlarmSounds: async () => notifications.alarmSounds,
    getPermission: async () => 'granted',
    requestPermission: async () => 'granted',
    getChannel: async (id) => channels.get(id) ?? null,
    createChannel: async (channel) => void channels.set(channel.id, channel),
    deleteChannel: async (id) => void channels.delete(id),
    schedule: (notification) => schedule.schedule(notification),
    getPending: () => schedule.getPending(),
    // The notification may still be pending or already shown, so it is removed from both places.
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
