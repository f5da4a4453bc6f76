import { beforeEach, expect, test, vi } from 'vitest';
import { syncUpgradeDialogStore as pill, SyncUpgradeStep } from '#sync/syncUpgradeDialogStore.ts';
import { SyncDemoStore } from './SyncDemoStore.ts';

let store: SyncDemoStore;

beforeEach(() => {
  vi.useFakeTimers();
  // On a page that nobody sees, the ring takes each value at once.
  vi.stubGlobal('document', { visibilityState: 'hidden' });
  vi.stubGlobal('cancelAnimationFrame', () => {});
  vi.spyOn(console, 'log').mockImplementation(() => {});
  pill.hide();
  store = new SyncDemoStore();
  store.open();
  return () => void vi.useRealTimers();
});

const pass = (milliseconds: number) => vi.advanceTimersByTimeAsync(milliseconds);
const busy = { isPillShown: true, isSyncing: true };
const idle = { isPillShown: false, isSyncing: false, isUnderStress: false };

test('a sync is played in both steps, once however often it is asked for', async () => {
  store.handleShowDialog();
  await pass(500);
  store.handleShowDialog();
  expect(pill).toMatchObject({ visible: true, progress: 50, currentStep: SyncUpgradeStep.UPLOADING_DATA });
  await pass(500);
  expect(pill).toMatchObject({ progress: 0, currentStep: SyncUpgradeStep.DOWNLOADING_DATA });
  await pass(2299);
  expect(store).toMatchObject(busy);
  await pass(1);
  expect(store).toMatchObject(idle);
  expect(pill.currentStep).toBe(SyncUpgradeStep.COMPLETED);
});

test.each([
  ['cancelled', () => store.handleHideDialog(), false],
  ['finished', () => store.handleComplete(), true],
  ['left with its page', () => store.close(), false],
])('a sync that is %s plays no further, nor does a storm over it', async (_, end, staysVisible) => {
  void store.handleFrequentRendering();
  await pass(700);
  expect(store).toMatchObject({ ...busy, isUnderStress: true });
  expect(store.drawing).toBeGreaterThan(100);
  end();
  await pass(0);
  expect(vi.getTimerCount()).toBe(0);
  expect(store).toMatchObject(idle);
  expect(pill.visible).toBe(staysVisible);
});

test('a quick restart hides the pill and shows it afresh', async () => {
  store.handleShowDialog();
  store.handleComplete();
  void store.handleQuickRestart();
  expect(pill.visible).toBe(false);
  await pass(300);
  expect(pill).toMatchObject({ visible: true, progress: 0 });
  await pass(3300);
  expect(store).toMatchObject(idle);
});

test('a blocked thread is free again by itself', async () => {
  let now = 0;
  vi.spyOn(performance, 'now').mockImplementation(() => (now += 10));
  void store.blockThread();
  await pass(100);
  expect(store).toMatchObject({ ...busy, isUnderStress: false });
});
