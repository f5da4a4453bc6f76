/*
 * Checks against a window 800 pixels high how snap points turn into detents: 280 gives 280 / 800 =
 * 0.35, and 5000 is capped at 1.
 */
import { expect, test } from 'vitest';
import { snapPointsToDetents } from './snapPointsToDetents.ts';

test.each([
  [undefined, [0.5]],
  [[], [0.5]],
  [['auto'], ['auto']],
  [
    [' 80% ', '0%', '150%'],
    [0.8, 0.01, 1],
  ],
  [
    [280, 5000, '280'],
    [0.35, 1, 0.35],
  ],
  [
    ['%', 'high', 'auto', 100],
    [0.5, 0.5, 'auto'],
  ],
])('%j', (points, detents) => {
  expect(snapPointsToDetents(points, 800)).toEqual(detents);
});
