/*
 * Drives the sync entry through a real manager and a test run whose server is played by
 * `run.answer`. A test sets that function, calls `handler.sync` and reads the outcome from the
 * number of questions asked, the collected toasts, the pill's store and the callbacks. The
 * handler's clock follows `run.time`, so intervals pass without waiting.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { toast } from '#core/ports.ts';
import { Tag } from '#core/schema/Tag.ts';
import { fillSession } from '#core/testing/fillSession.ts';
import { device } from '#platform/device/device.ts';
import { createMemoryDevice } from '#platform/device/memory/memoryDevice.ts';
import { SyncHandlerUtil } from './syncHandler.ts';
import { SyncManager } from './SyncManager.ts';
import { syncSettingsStore } from './triggers/syncSettingsStore.ts';
import { syncUpgradeDialogStore } from './syncUpgradeDialogStore.ts';
import { openTestRun, type TestRun } from './testing/openTestRun.ts';

let run: TestRun;
let handler: SyncHandlerUtil;
let manager: SyncManager;
const toasts: string[] = [];
const showToast = ({ text1 = '' }) => void toasts.push(text1);

beforeEach(async () => {
  vi.spyOn(console, 'error').mockImplementation(() => {});
  vi.stubGlobal('cancelAnimationFrame', () => {});
  vi.stubGlobal('document', { visibilityState: 'hidden' });
  device.fill(createMemoryDevice());
  // This list and the pill's store outlive a test, so what an earlier one left there must go.
  toasts.length = 0;
  syncUpgradeDialogStore.hide();
  toast.fill({ error: showToast, success: showToast, info: showToast });
  run = await openTestRun();
  fillSession(() => run.userId);
  // Each sync gets this same run, so `run.questions` adds up over all syncs of a test.
  manager = new SyncManager({ startRun: () => run, postSyncSteps: () => [] });
  handler = new SyncHandlerUtil(() => manager, run.clock);
});

// The unforced call returns at once and its `onCompleted` stays silent; the second and third share
// one follow-up run, so both end after question 2.
test('a forced call during a sync gets a run of its own behind it, shared with others', async () => {
  const ended: string[] = [];
  const call = (name: string, forceSync: boolean) =>
    handler.sync({ forceSync, onCompleted: () => ended.push(`${name} after ${run.questions.length}`) });
  await Promise.all([
    call('first', true),
    call('not forced', false),
    call('second', true),
    call('third', true),
  ]);
  expect(ended).toEqual(['first after 1', 'second after 2', 'third after 2']);
  expect(handler.isSyncInProgress()).toBe(false);
});

test('who waits behind a sync that is stopped by force gets a run at once', async () => {
  // An answer that never comes keeps the first sync open until it is stopped.
  run.answer = () => new Promise(() => {});
  void handler.sync({ forceSync: true });
  await vi.waitFor(() => expect(run.questions).toHaveLength(1));
  const second = handler.sync({ forceSync: true });
  // Must be set before the stop, or the second run would hang as well.
  run.answer = () => ({});
  manager.forceStopSync();
  await second;
  expect(run.questions).toHaveLength(2);
});

test('unforced syncs keep a minute between them', async () => {
  const sync = async () => {
    await handler.sync({ updateSyncTime: true, showFrequencyToast: true });
    return run.questions.length;
  };
  expect(await sync()).toBe(1);
  run.time += 59_999;
  expect(await sync()).toBe(1);
  expect(toasts).toEqual(['同步频率过快，请稍后再试']);
  // The refused call noted no time, so this makes exactly 60,000 ms since the first sync, which is
  // enough.
  run.time += 1;
  expect(await sync()).toBe(2);
  expect(syncSettingsStore.lastSyncTime).toEqual(new Date(run.time));
  // With the clock a day back, the last sync lies in the future. The distance counts, not its
  // sign, so a sync is due.
  run.time -= 86_400_000;
  expect(await sync()).toBe(3);
});

test('a failed sync says so, unless nobody asked for it', async () => {
  run.answer = () => null;
  const onError = vi.fn();
  await handler.sync({ hideError: true });
  expect(toasts).toEqual([]);
  // Not forced, yet due at once, because the failed run noted no time. `hideToast` silences only
  // the pill, not the error.
  await handler.sync({ hideToast: true, onError });
  expect(toasts).toEqual(['同步失败，请稍后重试']);
  expect(onError).toHaveBeenCalledWith(new Error('下载接口返回数据为空'));
});

test('a sync whose account leaves ends without a word, and so does the one behind it', async () => {
  run.answer = () => {
    // The follow-up compares the user id from when it was asked for with the present one, finds
    // another and asks nothing: one question in all.
    fillSession(() => '');
    return (run.isSignedIn = false);
  };
  const callbacks = { forceSync: true, onError: vi.fn(), onCompleted: vi.fn() };
  await Promise.all([handler.sync(callbacks), handler.sync(callbacks)]);
  expect(run.questions).toHaveLength(1);
  expect(toasts).toEqual([]);
  expect(syncUpgradeDialogStore.visible).toBe(false);
  expect([callbacks.onError.mock.calls, callbacks.onCompleted.mock.calls]).toEqual([[], []]);
});

test.each([
  ['a registered user', true, true, {}],
  ['a registered user who asked for silence', false, true, { hideToast: true }],
  ['a visitor', false, false, {}],
])('%s sees the pill: %s', async (_, isShown, isFormal, options) => {
  run.database.write(() => (run.user.isFormal = isFormal));
  let wasShown;
  run.answer = () => {
    // Read while the server is being asked, since the end of the run changes the pill.
    wasShown = syncUpgradeDialogStore.visible;
    return {};
  };
  await handler.sync({ ...options, title: '正在同步数据', forceSync: true });
  expect(wasShown).toBe(isShown);
});

test('the upload fills half of the ring, also when its last batch is a full one', async () => {
  for (let count = 0; count < 100; count++) run.create(Tag, { title: 'a', color: 'b' });
  let fillBefore;
  run.answer = () => {
    // Overwritten at each question, so the value from the second one remains: the upload is
    // through and the download has added nothing yet.
    fillBefore = syncUpgradeDialogStore.animatedProgress.get();
    return { success: true };
  };
  await handler.sync({ forceSync: true });
  expect(run.questions).toHaveLength(2);
  expect(fillBefore).toBe(0.5);
});
