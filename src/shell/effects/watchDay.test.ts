import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { device } from '#platform/device/device.ts';
import { createMemoryDevice, type MemoryDevice } from '#platform/device/memory/memoryDevice.ts';
import { watchDay } from './watchDay.ts';

let phone: MemoryDevice;
const onNewDay = vi.fn();

beforeEach(() => {
  vi.useFakeTimers({ now: new Date(2025, 2, 7, 23, 59, 30) });
  phone = createMemoryDevice();
  device.fill(phone);
  onNewDay.mockClear();
});
afterEach(() => {
  vi.useRealTimers();
  vi.unstubAllEnvs();
});

test('midnight counts once while the app is open, and not after the end', () => {
  const end = watchDay(onNewDay);
  vi.advanceTimersByTime(60_000);
  expect(onNewDay).toHaveBeenCalledOnce();
  vi.advanceTimersByTime(3_600_000);
  expect(onNewDay).toHaveBeenCalledOnce();
  end();
  vi.advanceTimersByTime(86_400_000);
  expect(onNewDay).toHaveBeenCalledOnce();
});

test('days in the background count once, when the user comes back', () => {
  watchDay(onNewDay);
  phone.appState.set('background');
  vi.advanceTimersByTime(3 * 86_400_000);
  expect(onNewDay).not.toHaveBeenCalled();
  phone.appState.set('active');
  phone.appState.set('background');
  phone.appState.set('active');
  expect(onNewDay).toHaveBeenCalledOnce();
});

test.each([
  ['another day', 'America/New_York'],
  ['the same day at another hour', 'Asia/Tokyo'],
])('a journey counts once: there it is %s', (_name, zone) => {
  vi.stubEnv('TZ', 'Asia/Shanghai');
  vi.setSystemTime('2025-03-07T10:00+08:00');
  watchDay(onNewDay);
  phone.appState.set('background');
  vi.stubEnv('TZ', zone);
  phone.appState.set('active');
  vi.advanceTimersByTime(120_000);
  expect(onNewDay).toHaveBeenCalledOnce();
});
