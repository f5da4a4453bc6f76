import { expect, test } from 'vitest';
import { device } from '#platform/device/device.ts';
import { createMemoryDevice } from '#platform/device/memory/memoryDevice.ts';
import { TLCommonManager } from './openRealm.ts';

test("a user's database lies in a folder of its own", () => {
  device.fill(createMemoryDevice());
  const { documentsFolder } = device.files;
  expect(TLCommonManager.getRealmFile('0123456789abcdef01234567')).toBe(
    `${documentsFolder}/db/0123456789abcdef01234567/qbtl.realm`,
  );
});

test.each(['', '..', '0123456789abcdef0123456', '0123456789ABCDEF01234567'])('"%s" names no folder', (id) => {
  expect(() => TLCommonManager.getRealmPath(id)).toThrow('24 hexadecimal digits');
});
