/*
 * Runs the unasked check while a sheet comes up in the middle of it, and expects nothing to be
 * shown until that sheet has gone. Both cases are offered the same update and differ only in the
 * log: an empty one leads to the update dialog, an important installed version to the sheet of
 * recent updates instead. Fake timers stand in for the waiting.
 */
import { afterEach, expect, test, vi } from 'vitest';
import type { StoreContext } from '#core/ports.ts';
import { Shared } from '#core/shared/Shared.ts';
import { fillSession } from '#core/testing/fillSession.ts';
import { device } from '#platform/device/device.ts';
import { createMemoryDevice } from '#platform/device/memory/memoryDevice.ts';
import { viewport } from '#platform/screen/window/viewport.ts';
import { CustomDialogStore, DialogStore } from '#services/dialogs/DialogStore.ts';
import { markSheetDismissed, markSheetPresented } from '#ui/overlays/sheetRegistry.ts';
import { runVersionCheck } from './runVersionCheck.ts';

afterEach(() => {
  vi.useRealTimers();
  vi.unstubAllGlobals();
});

test.each([
  ['发现新版本', []],
  ['最近更新', [{ version: '1.0.0', importance: 2 }]],
])('"%s" leaves alone the sheet that the user opened during the check', async (title, list) => {
  vi.useFakeTimers();
  device.fill(createMemoryDevice());
  fillSession(() => '');
  const dialogStore = new DialogStore();
  const recentUpdates = { show: vi.fn<(sheet: { modalProps: { label: string } }) => void>() };
  Shared.baseStore = {
    dialogStore,
    customDialogStore: new CustomDialogStore(),
    bottomModalStore: recentUpdates,
  } as unknown as StoreContext;
  // The label of the sheet if one was shown, otherwise the title of the dialog; undefined means
  // that neither has come up.
  const shown = () => recentUpdates.show.mock.lastCall?.[0].modalProps.label ?? dialogStore.content.title;
  vi.spyOn(viewport, 'isTyping').mockReturnValue(false);
  // One answer serves both requests, as each reads only its own fields. The log is the last
  // request before the wait, so a sheet presented here is already up when the check looks for one.
  vi.stubGlobal('fetch', async (address: string) => {
    if (address.endsWith('version/log')) markSheetPresented();
    const data = { hasUpdate: true, latestVersion: { version: '9.0.0' }, list };
    return Response.json({ statusCode: '10000', message: '', data });
  });

  // Not awaited yet: it can't finish before the clock is moved on and the sheet is dismissed.
  const check = runVersionCheck(dialogStore, false);
  await vi.advanceTimersByTimeAsync(5000);
  expect(shown()).toBeUndefined();
  markSheetDismissed();
  await vi.advanceTimersByTimeAsync(1000);
  await check;
  expect(shown()).toBe(title);
});
