/*
 * Checks which address belongs to an installer, and what happens when that address can't be
 * opened. The table asks androidStoreUrl directly. The second test fills the device with a memory
 * one whose `open` is a mock, because openAppStore takes both the installer and the opening of
 * links from there.
 */
import { expect, test, vi } from 'vitest';
import { PLAY_STORE_LINK, SITE_ADDRESS } from '#core/settings.ts';
import { device } from '#platform/device/device.ts';
import { createMemoryDevice } from '#platform/device/memory/memoryDevice.ts';
import { androidStoreUrl, openAppStore } from './openAppStore.ts';

test.each([
  ['com.xiaomi.market', 'mimarket://details?id=app.kestova'],
  ['com.tencent.android.qqdownloader', 'tmast://appdetails?pname=app.kestova'],
  ['com.android.vending', PLAY_STORE_LINK],
  // By hand: no store has it for them.
  ['', `${SITE_ADDRESS}kestova.apk`],
  ['com.google.android.packageinstaller', `${SITE_ADDRESS}kestova.apk`],
])('installed by "%s", the app is updated from %s', (installer, url) => {
  expect(androidStoreUrl(installer)).toBe(url);
});

test('where the store is gone, the address that all stores know is tried', async () => {
  const phone = createMemoryDevice();
  // Only the first call rejects, which is the one with the store's own address; the fallback then
  // succeeds.
  const open = vi.fn<(url: string) => Promise<void>>().mockRejectedValueOnce(new Error('no such program'));
  device.fill({
    ...phone,
    links: { ...phone.links, open },
    info: { ...phone.info, installerPackage: 'com.xiaomi.market' },
  });
  await openAppStore();
  expect(open).toHaveBeenLastCalledWith(PLAY_STORE_LINK);

  // From here on each call rejects, so the fallback fails too and its error reaches the caller.
  open.mockRejectedValue(new Error('no such program'));
  await expect(openAppStore()).rejects.toThrow('no such program');
});
