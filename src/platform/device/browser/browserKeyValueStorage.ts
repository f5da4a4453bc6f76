// Key-value storage in IndexedDB: plain texts, and secrets that are encrypted at rest.
import type { KeyValueStorage } from '#platform/device/device.ts';
import {
  type DeviceDatabase,
  type DeviceSchema,
  type SealedText,
  installationValue,
} from './deviceDatabase.ts';

/** `secrets` go with everything else when the storage is cleared. */
export function browserKeyValueStorage(database: DeviceDatabase, secrets: KeyValueStorage): KeyValueStorage {
  const texts = keyedStore(database, 'keyValue');
  return {
    ...texts,
    get: async (key) => (await texts.get(key)) ?? null,
    async clear() {
      // Secrets first: a failure must not leave them behind alone.
      await secrets.clear();
      await texts.clear();
    },
  };
}

/** Secrets in IndexedDB: encrypted texts, and beside them a key that the browser shows to no script. */
export const browserProtectedStorage = (database: DeviceDatabase): KeyValueStorage =>
  encryptedStorage(keyedStore(database, 'secrets'), () =>
    installationValue(database, 'secretKey', makeSecretKey),
  );

/** The name is sealed in, so that a text put under another name can't be read there. */
const cipher = (iv: Uint8Array<ArrayBuffer>, name: string) => ({
  name: 'AES-GCM',
  iv,
  additionalData: new TextEncoder().encode(name),
});

export function encryptedStorage(
  store: KeyedStore<SealedText>,
  getSecretKey: () => Promise<CryptoKey>,
): KeyValueStorage {
  return {
    ...store,
    async get(key) {
      const sealed = await store.get(key);
      if (!sealed) return null;
      const data = await crypto.subtle.decrypt(cipher(sealed.iv, key), await getSecretKey(), sealed.data);
      return new TextDecoder().decode(data);
    },
    async set(key, value) {
      const secretKey = await getSecretKey();
      const iv = crypto.getRandomValues(new Uint8Array(12));
      const data = await crypto.subtle.encrypt(cipher(iv, key), secretKey, new TextEncoder().encode(value));
      await store.set(key, { iv, data });
    },
  };
}

/** Its bytes can't be read by any script, this one included. */
export async function makeSecretKey(): Promise<CryptoKey> {
  // Typed as always there, but browsers leave it out on insecure addresses.
  const subtle: SubtleCrypto | undefined = crypto.subtle;
  if (!subtle)
    throw new Error('Secrets can be kept only where the app is opened over HTTPS or on localhost.');
  return subtle.generateKey({ name: 'AES-GCM', length: 256 }, false, ['encrypt', 'decrypt']);
}

interface KeyedStore<T> {
  get(key: string): Promise<T | undefined>;
  set(key: string, value: T): Promise<void>;
  /** All or none. */
  remove(...keys: string[]): Promise<void>;
  clear(): Promise<void>;
}

/** One store of the device's database as a plain table of keys and values. */
function keyedStore<Name extends 'keyValue' | 'secrets'>(
  database: DeviceDatabase,
  name: Name,
): KeyedStore<DeviceSchema[Name]['value']> {
  return {
    get: async (key) => (await database()).get(name, key),
    async set(key, value) {
      const transaction = (await database()).transaction(name, 'readwrite');
      const isPut = transaction.store.put(value, key);
      // At once: a page that is left takes along what it has not committed.
      transaction.commit();
      await Promise.all([isPut, transaction.done]);
    },
    async remove(...keys) {
      const transaction = (await database()).transaction(name, 'readwrite');
      await Promise.all([...keys.map((key) => transaction.store.delete(key)), transaction.done]);
    },
    clear: async () => (await database()).clear(name),
  };
}
