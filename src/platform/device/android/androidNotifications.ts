// Notifications of the Android package: the phone rings at the exact time, whether the app is open or not.
import type {
  NotificationPress,
  Notifications,
  ShownNotification,
  TriggerNotification,
} from '#platform/device/Notifications.ts';
import { listeners } from '#platform/listeners.ts';
import { breather } from './breather.ts';
import { nextPhoneEvent, onPhoneEvent } from './systemBridge.ts';

export interface RemindersBridge {
  permission(): 'granted' | 'denied' | 'undecided';
  /** "permission" follows. */
  askPermission(): void;
  alarmSounds(): string;
  createChannel(json: string): void;
  schedule(json: string): void;
  pending(): string;
  /** JSON: a list of `ShownNotification`. */
  shown(): string;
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

  /** While the user has it before them, the phone answers "denied" already. */
  let question: Promise<void> | null = null;

  // Hundreds of reminders may be scheduled in a row. What the phone answered once is kept here: only this page changes it.
  const breathe = breather();
  const sounds = once(() => JSON.parse(bridge.alarmSounds()) as string[]);
  const channels = new Map<string, string>();
  const scheduled = once(() => {
    const pending = JSON.parse(bridge.pending()) as TriggerNotification[];
    return new Map(pending.map((notification) => [notification.id, notification]));
  });

  return {
    getAlarmSounds: async () => sounds(),
    getPermission: async () => bridge.permission(),
    async requestPermission() {
      if (!question && bridge.permission() !== 'undecided') return bridge.permission();
      question ??= nextPhoneEvent('permission', () => bridge.askPermission());
      await question;
      question = null;
      return bridge.permission();
    },
    async createChannel(channel) {
      const json = JSON.stringify(channel);
      if (channels.get(channel.id) === json) return;
      bridge.createChannel(json);
      channels.set(channel.id, json);
    },
    async schedule(notification) {
      await breathe();
      bridge.schedule(JSON.stringify(notification));
      scheduled().set(notification.id, notification);
    },
    /** What has rung since is none of them. */
    getPending: async () => [...scheduled().values()].filter(({ timestamp }) => timestamp > Date.now()),
    getShown: async () => JSON.parse(bridge.shown()) as ShownNotification[],
    async cancel(id) {
      await breathe();
      bridge.cancel(id);
      scheduled().delete(id);
    },
    async cancelAll() {
      bridge.cancelAll();
      scheduled().clear();
    },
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

function once<T>(read: () => T): () => T {
  let known: { value: T } | undefined;
  return () => (known ??= { value: read() }).value;
}
