// What the device services keep in the browser: one small IndexedDB database, apart from the users' databases.
import type { DBSchema, IDBPDatabase } from 'idb';
import type {
  NotificationChannel,
  NotificationPress,
  TriggerNotification,
} from '#platform/device/Notifications.ts';
import { openOnDemand } from './openOnDemand.ts';

/** An encrypted text. */
export interface SealedText {
  iv: Uint8Array<ArrayBuffer>;
  data: ArrayBuffer;
}

export interface DeviceSchema extends DBSchema {
  keyValue: { key: string; value: string };
  secrets: { key: string; value: SealedText };
  /** Made once for this installation; clearing the storages leaves it. */
  installation: { key: string; value: CryptoKey | string };
  notificationChannels: { key: string; value: NotificationChannel };
  pendingNotifications: { key: string; value: TriggerNotification; indexes: { timestamp: number } };
  /** Filled by the service worker, emptied by the app. */
  notificationPresses: { key: number; value: NotificationPress };
}

export type DeviceDatabase = () => Promise<IDBPDatabase<DeviceSchema>>;

export const deviceDatabase = (): DeviceDatabase =>
  openOnDemand<DeviceSchema>('kestova-device', (database) => {
    database.createObjectStore('keyValue');
    database.createObjectStore('secrets');
    database.createObjectStore('installation');
    database.createObjectStore('notificationChannels', { keyPath: 'id' });
    database
      .createObjectStore('pendingNotifications', { keyPath: 'id' })
      .createIndex('timestamp', 'timestamp');
    database.createObjectStore('notificationPresses', { autoIncrement: true });
  });

/** A value that is made once for an installation and never changes. Two windows that ask at the same time get the same value. */
export async function installationValue<T extends CryptoKey | string>(
  database: DeviceDatabase,
  name: string,
  make: () => T | Promise<T>,
): Promise<T> {
  const opened = await database();
  const known = await opened.get('installation', name);
  if (known) return known as T;
  const made = await make();
  const transaction = opened.transaction('installation', 'readwrite');
  const earlier = await transaction.store.get(name);
  if (!earlier) await transaction.store.put(made, name);
  await transaction.done;
  return (earlier as T | undefined) ?? made;
}
