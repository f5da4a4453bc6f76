import { fillSession } from '#core/testing/fillSession.ts';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { device } from '#platform/device/device.ts';
import { createMemoryDevice, type MemoryDevice } from '#platform/device/memory/memoryDevice.ts';
import { systemClock } from '#sync/run/Clock.ts';
import { startPeriodicSync } from './startPeriodicSync.ts';
import { syncSettingsStore as settings } from './syncSettingsStore.ts';

const NOON = '2025-03-07T12:00:00.000Z';
const KEY = 'sync-settings-storage:';

let memory: MemoryDevice;
const stored = (account: string) =>
  JSON.parse(memory.keyValue.entries.get(KEY + account) ?? 'null') as unknown;

beforeEach(() => {
  vi.useFakeTimers();
  memory = createMemoryDevice();
  device.fill(memory);
});
afterEach(() => {
  settings.setAutoSyncEnabled(false);
  vi.useRealTimers();
});

test('each account has its own settings, also while they are being read', async () => {
  memory.keyValue.entries.set(`${KEY}ann`, JSON.stringify({ syncFrequency: 60, lastSyncTime: 'never' }));
  settings.follow('ann');
  settings.stamp('ann', { lastSyncTime: new Date(NOON) });
  await vi.runAllTimersAsync();
  const ann = { autoSyncEnabled: false, syncFrequency: 60, lastSyncTime: NOON, lastResetSyncTime: null };
  expect(stored('ann')).toEqual(ann);

  // The sync of the next account ends before anybody has said that the account changed.
  settings.stamp('bob', { lastResetSyncTime: new Date(NOON) });
  expect(settings.lastSyncTime).toBeNull();
  await vi.runAllTimersAsync();
  const bob = { autoSyncEnabled: false, syncFrequency: 300, lastSyncTime: null, lastResetSyncTime: NOON };
  expect([stored('ann'), stored('bob')]).toEqual([ann, bob]);

  // Ann is left again before the device has read hers.
  const slow = new Promise<string>((resolve) => setTimeout(resolve, 100, JSON.stringify(ann)));
  vi.spyOn(memory.keyValue, 'get').mockReturnValueOnce(slow);
  settings.follow('ann');
  settings.follow('bob');
  await vi.runAllTimersAsync();
  expect([stored('ann'), stored('bob')]).toEqual([ann, bob]);
});

const signIn = (userId: string) => fillSession(() => userId);

test('the periodic sync keeps its pace while the app is in front, and ends with its account', async () => {
  const sync = vi.fn();
  signIn('ann');
  settings.follow('ann');
  await vi.runAllTimersAsync();
  startPeriodicSync(sync, systemClock);
  settings.setSyncFrequency(15);
  settings.setAutoSyncEnabled(true);
  const callsAfter = async (seconds: number) => {
    await vi.advanceTimersByTimeAsync(seconds * 1000);
    return sync.mock.calls.length;
  };
  expect(await callsAfter(14)).toBe(0);
  expect(await callsAfter(16)).toBe(2);
  memory.appState.set('background');
  expect(await callsAfter(100)).toBe(2);
  memory.appState.set('active');
  expect(await callsAfter(14)).toBe(2);
  expect(await callsAfter(1)).toBe(3);
  settings.setSyncFrequency(60);
  expect(await callsAfter(59)).toBe(3);
  settings.setAutoSyncEnabled(false);
  expect(await callsAfter(100)).toBe(3);
  settings.setAutoSyncEnabled(true);
  signIn('');
  expect(await callsAfter(100)).toBe(3);
});
