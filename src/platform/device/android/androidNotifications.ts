// Notifications of the Android package: the phone rings at the exact time, whether the app is open or not.
import type {
  NotificationChannel,
  NotificationPress,
  Notifications,
  TriggerNotification,
} from '#platform/device/Notifications.ts';
import { listeners } from '#platform/listeners.ts';
import { onPhoneEvent } from './systemBridge.ts';

export interface RemindersBridge {
  permission(): 'granted' | 'denied' | 'undecided';
  /** "permission" follows. */
  askPermission(): void;
  alarmSounds(): string;
  channel(id: string): string;
  createChannel(json: string): void;
  deleteChannel(id: string): void;
  schedule(json: string): void;
  pending(): string;
  cancel(id: string): void;
  cancelAll(): void;
  takePresses(): string;
}

export function androidNotifications(bridge: RemindersBridge): Notifications {
  const { subscribe, notify } = listeners<NotificationPress>();
  let listenerCount = 0;
  const handOver = () => {
    if (listenerCount === 0) return;
    for (const press of JSON.parse(bridge.takePresses()) as string[])
      notify(JSON.parse(press) as TriggerNotification);
  };
  onPhoneEvent('press', handOver);

  return {
    getAlarmSounds: async () => JSON.parse(bridge.alarmSounds()) as string[],
    getPermission: async () => bridge.permission(),
    async requestPermission() {
      if (bridge.permission() !== 'undecided') return bridge.permission();
      const { promise, resolve } = Promise.withResolvers<void>();
      const end = onPhoneEvent('permission', resolve);
      bridge.askPermission();
      await promise;
      end();
      return bridge.permission();
    },
    getChannel: async (id) => JSON.parse(bridge.channel(id)) as NotificationChannel | null,
    createChannel: async (channel) => bridge.createChannel(JSON.stringify(channel)),
    deleteChannel: async (id) => bridge.deleteChannel(id),
    schedule: async (notification) => bridge.schedule(JSON.stringify(notification)),
    getPending: async () => JSON.parse(bridge.pending()) as TriggerNotification[],
    cancel: async (id) => bridge.cancel(id),
    cancelAll: async () => bridge.cancelAll(),
    onPress(listener) {
      const end = subscribe(listener);
      listenerCount += 1;
      handOver();
      return () => {
        end();
        listenerCount -= 1;
      };
    },
  };
}
