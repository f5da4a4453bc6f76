import { expect, test } from 'vitest';
import { encryptedStorage, makeSecretKey } from './browserKeyValueStorage.ts';
import type { SealedText } from './deviceDatabase.ts';

const TOKEN = 'token-令牌';

async function createStorage() {
  const texts = new Map<string, SealedText>();
  const secretKey = await makeSecretKey();
  const store = {
    get: async (key: string) => texts.get(key),
    set: async (key: string, sealed: SealedText) => void texts.set(key, sealed),
    remove: async (...keys: string[]) => keys.forEach((key) => texts.delete(key)),
    clear: async () => texts.clear(),
  };
  return { texts, secretKey, storage: encryptedStorage(store, async () => secretKey) };
}

test('secrets come back as they were and lie encrypted', async () => {
  const { storage, texts, secretKey } = await createStorage();
  await storage.set('ACCESS_TOKEN', TOKEN);
  expect(await storage.get('ACCESS_TOKEN')).toBe(TOKEN);
  expect(await storage.get('other')).toBeNull();
  expect(Buffer.from(texts.get('ACCESS_TOKEN')!.data).includes('token')).toBe(false);
  await expect(crypto.subtle.exportKey('raw', secretKey)).rejects.toThrow('extractable');
});

test('a text that was put under another name or changed is refused', async () => {
  const { storage, texts } = await createStorage();
  await storage.set('a', TOKEN);
  texts.set('b', texts.get('a')!);
  await expect(storage.get('b')).rejects.toThrow();
  new Uint8Array(texts.get('a')!.data)[0]! ^= 1;
  await expect(storage.get('a')).rejects.toThrow();
});
