/*
 * Releases a wheel from row 5 at several speeds, and checks the row it heads for, its early speed
 * and its rest.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { stubFrames } from '#platform/screen/testing/stubFrames.ts';
import { WheelMotion } from './WheelMotion.ts';

beforeEach(stubFrames);

afterEach(() => {
  vi.useRealTimers();
  vi.unstubAllGlobals();
});

test.each([
  ['a fling leaves the finger at its speed and runs on over many rows', -50, 25, 120],
  ['a slow finger leaves the nearest row', -0.1, 5, 120],
  ['the last row ends a fling', -900, 100, 100],
])('%s', async (_, velocity, row, last) => {
  const wheel = new WheelMotion(5);
  wheel.setEnds(0, last);
  const run = wheel.release(velocity);
  // Known before the run starts: 5 + 50 * 0.4 = 25, 5.04 rounds to 5, and 365 is held at the last
  // row, 100.
  expect(wheel.target).toBe(row);
  await vi.advanceTimersByTimeAsync(32);
  // 20 rows in 1200 ms start at 50 rows a second and have slowed slightly by now.
  if (row === 25) expect(wheel.position.velocity).toBeCloseTo(48, -1);
  await vi.advanceTimersByTimeAsync(1500);
  expect([await run, wheel.position.get()]).toEqual(['finished', row]);
});
