import { afterEach, expect, test, vi } from 'vitest';
import { session, type StoreContext } from '#core/ports.ts';
import { Shared } from '#core/shared/Shared.ts';
import { device } from '#platform/device/device.ts';
import { createMemoryDevice } from '#platform/device/memory/memoryDevice.ts';
import { viewport } from '#platform/screen/window/viewport.ts';
import { CustomDialogStore, DialogStore } from '#shell/services/dialogs/DialogStore.ts';
import { markSheetDismissed, markSheetPresented } from '#ui/overlays/sheetRegistry.ts';
import { runVersionCheck } from './runVersionCheck.ts';

afterEach(() => {
  vi.useRealTimers();
  vi.unstubAllGlobals();
});

test('an offer that comes unasked leaves alone the sheet that the user opened during the check', async () => {
  vi.useFakeTimers();
  device.fill(createMemoryDevice());
  session.fill({
    getUid: () => '',
    getToken: () => '',
    isCurrentUserGuest: () => true,
    tryRenewAccessToken: async () => 'refused',
    logoutUser: async () => {},
  });
  const dialogStore = new DialogStore();
  Shared.baseStore = { dialogStore, customDialogStore: new CustomDialogStore() } as StoreContext;
  vi.spyOn(viewport, 'isTyping').mockReturnValue(false);
  vi.stubGlobal('fetch', async (address: string) => {
    if (address.endsWith('version/log')) markSheetPresented();
    const data = { hasUpdate: true, latestVersion: { version: '9.0.0' } };
    return Response.json({ statusCode: '10000', message: '', data });
  });

  const check = runVersionCheck(dialogStore, false);
  await vi.advanceTimersByTimeAsync(5000);
  expect(dialogStore.visible).toBe(false);
  markSheetDismissed();
  await vi.advanceTimersByTimeAsync(1000);
  await check;
  expect(dialogStore.content.title).toBe('发现新版本');
});
