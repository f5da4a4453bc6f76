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
  /** Of the light that blinks: "#rrggbb". */
  lightColor?: string;
}

export interface TriggerNotification {
  /** A pending or shown notification with the same id is replaced. */
  id: string;
  title: string;
  body: string;
  channelId: string;
  data: Record<string, string>;
  /** Epoch milliseconds; a past instant is refused with an error. */
  timestamp: number;
  /** The same as "YYYY-MM-DD HH:mm", if the device shall ring when its clocks show that, also in another time zone. */
  clock?: string;
  /** Of each series that was missed for days, with the browser closed or the phone off, only the last one rings. */
  series?: string;
  /** A press removes it, a swipe doesn't. */
  isOngoing?: boolean;
  /** It can be read while the device is locked. */
  isOnLockScreen?: boolean;
  lightsUpScreen?: boolean;
}

export interface NotificationPress {
  id: string;
  data: Record<string, string>;
  /** The time that the notification was meant for, epoch milliseconds. */
  timestamp: number;
}

export type ShownNotification = Pick<TriggerNotification, 'id' | 'timestamp'>;

export interface Notifications {
  /** The device's alarm sounds; empty where it offers none. */
  getAlarmSounds(): Promise<string[]>;
  getPermission(): Promise<NotificationPermission>;
  /** Asks the user only while undecided, and answers "undecided" when they leave the question open. */
  requestPermission(): Promise<NotificationPermission>;
  createChannel(channel: NotificationChannel): Promise<void>;
  schedule(notification: TriggerNotification): Promise<void>;
  getPending(): Promise<TriggerNotification[]>;
  /** Those that have rung and that the user still has before them. Of many, the device withdraws the oldest. */
  getShown(): Promise<readonly ShownNotification[]>;
  /** Pending and shown ones. */
  cancel(id: string): Promise<void>;
  cancelAll(): Promise<void>;
  /** Presses that came before the first listener are handed to it. */
  onPress(listener: (press: NotificationPress) => void): () => void;
}

/** Keeps what is pending across restarts; several windows may share it. */
export interface PendingNotifications {
  getAll(): Promise<TriggerNotification[]>;
  /** Replaces the one with the same id. */
  put(notification: TriggerNotification): Promise<void>;
  remove(id: string): Promise<void>;
  clear(): Promise<void>;
  /** Removes those whose instant is reached and gives them back, each to one caller only. */
  takeDue(now: number): Promise<TriggerNotification[]>;
}

interface Surroundings {
  pending: PendingNotifications;
  show: (notification: TriggerNotification) => Promise<void>;
  /** Epoch milliseconds. */
  now: () => number;
  /** Asks for a `showDue` at this instant, in place of the one asked for before; null: none is needed. */
  setAlarm: (timestamp: number | null) => void;
}

/** Holds the notifications that are still to come and shows each when its time has come. It knows no browser. */
export class NotificationSchedule {
  readonly #around: Surroundings;

  constructor(around: Surroundings) {
    this.#around = around;
  }

  async schedule(notification: TriggerNotification): Promise<void> {
    const { pending, now } = this.#around;
    if (!(notification.timestamp > now())) {
      throw new Error(`The notification "${notification.id}" lies in the past.`);
    }
    await pending.put(notification);
    await this.#setNextAlarm();
  }

  async getPending(): Promise<TriggerNotification[]> {
    const now = this.#around.now();
    return (await this.#around.pending.getAll()).filter(({ timestamp }) => timestamp > now);
  }

  async cancel(id: string): Promise<void> {
    await this.#around.pending.remove(id);
    await this.#setNextAlarm();
  }

  async cancelAll(): Promise<void> {
    await this.#around.pending.clear();
    await this.#setNextAlarm();
  }

  /** Shows what is due and sets the alarm for the next one. */
  async showDue(): Promise<void> {
    const due = await this.#around.pending.takeDue(this.#around.now());
    await this.#setNextAlarm();
    const inOrder = due.toSorted((one, other) => one.timestamp - other.timestamp);
    const latest = new Map(
      inOrder.map((notification) => [notification.series ?? notification.id, notification]),
    );
    await Promise.all(Array.from(latest.values(), (notification) => this.#show(notification)));
  }

  /** An instant that passed in the meantime rings at once. */
  async #setNextAlarm(): Promise<void> {
    const timestamps = (await this.#around.pending.getAll()).map(({ timestamp }) => timestamp);
    this.#around.setAlarm(timestamps.length === 0 ? null : Math.min(...timestamps));
  }

  async #show(notification: TriggerNotification): Promise<void> {
    const { pending, show } = this.#around;
    try {
      await show(notification);
    } catch (error) {
      // It stays pending, for the next occasion, unless a newer one has taken its place.
      const isReplaced = (await pending.getAll()).some(({ id }) => id === notification.id);
      if (!isReplaced) await pending.put(notification);
      throw error;
    }
  }
}
