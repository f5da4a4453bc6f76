// Values that are made once for an installation and never change.
import type { DeviceDatabase } from './deviceDatabase.ts';

/** Two windows that ask at the same time get the same value. */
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
