// Holds the notifications that are still to come and shows each when its time has come. It knows no browser.
import type { TriggerNotification } from './Notifications.ts';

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
    await Promise.all(due.map((notification) => this.#show(notification)));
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
