/*
 * Checks, on a device in Berlin, that a clock time taken in winter keeps its Shanghai reading once
 * the clocks in Berlin show summer time.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { combineDateInZone } from './combineDateInZone.ts';

afterEach(() => vi.unstubAllEnvs());

test.each([
  ['the clocks here have changed', '2025-04-02T01:00:00Z'],
  ['they skip the hour in which it falls here', '2025-03-30T01:00:00Z'],
])('09:00 in Shanghai stays 09:00 there when %s', (_, expected) => {
  vi.stubEnv('TZ', 'Europe/Berlin');
  // In winter 01:00 UTC is 02:00 in Berlin, the very hour that 30 March skips.
  const time = new Date(expected);
  const day = new Date(time.getFullYear(), time.getMonth(), time.getDate());
  expect(combineDateInZone(day, new Date('2025-03-10T01:00:00Z'), 'Asia/Shanghai')).toEqual(time);
});
