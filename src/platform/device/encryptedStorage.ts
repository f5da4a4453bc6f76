// Key-value storage whose texts are encrypted at rest with AES-GCM.
import type { KeyedStore } from './keyedStore.ts';
import type { KeyValueStorage } from './KeyValueStorage.ts';

export interface SealedText {
  iv: Uint8Array<ArrayBuffer>;
  data: ArrayBuffer;
}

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
