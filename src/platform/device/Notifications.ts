// Notifications that the device shows at a given time, also when the app is not open, as far as it can.

export type NotificationPermission = 'granted' | 'denied' | 'undecided' | 'absent';

export interface NotificationChannel {
  id: string;
  name: string;
  /** Empty: the system's own sound. */
  sound?: string;
  importance?: 'default' | 'high';
  /** Milliseconds of rest and of vibration, in turn. */
  vibrationPattern?: readonly number[];
}

export interface TriggerNotification {
  /** A pending notification with the same id is replaced. */
  id: string;
  title: string;
  body: string;
  channelId: string;
  data: Record<string, string>;
  /** Epoch milliseconds; a past instant is refused with an error. */
  timestamp: number;
}

export interface NotificationPress {
  id: string;
  data: Record<string, string>;
  /** The time that the notification was meant for, epoch milliseconds. */
  timestamp: number;
}

export interface Notifications {
  /** The device's alarm sounds; empty where it offers none. */
  getAlarmSounds(): Promise<string[]>;
  getPermission(): Promise<NotificationPermission>;
  /** Asks the user only while undecided, and answers "undecided" when they leave the question open. */
  requestPermission(): Promise<NotificationPermission>;
  getChannel(id: string): Promise<NotificationChannel | null>;
  createChannel(channel: NotificationChannel): Promise<void>;
  deleteChannel(id: string): Promise<void>;
  schedule(notification: TriggerNotification): Promise<void>;
  getPending(): Promise<TriggerNotification[]>;
  /** Pending and shown ones. */
  cancel(id: string): Promise<void>;
  cancelAll(): Promise<void>;
  /** Presses that came before the first listener are handed to it. */
  onPress(listener: (press: NotificationPress) => void): () => void;
}
