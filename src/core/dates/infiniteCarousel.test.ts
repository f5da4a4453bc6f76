/*
 * Pins which offsets the five looping pages show, and how month windows treat short months.
 */
import { expect, test } from 'vitest';
import { formatDateToYMD, toDate } from './day.ts';
import {
  computeInfiniteCarouselWindow,
  computeInfiniteDateWindow,
  getCenterPhysicalIndex,
} from './infiniteCarousel.ts';

// For logical page 3, physical page 0 is 2 steps ahead in the loop, so its offset is 3 + 2 - 2 =
// 3.
test.each([
  [2, 2, [-2, -1, 0, 1, 2]],
  [3, 3, [3, -1, 0, 1, 2]],
  [7, 2, [3, 4, 5, 6, 7]],
  [1, 1, [-2, -1, 0, 1, -3]],
  [-1, 4, [-2, -1, -5, -4, -3]],
])('logical page %i lies on page %i of %j', (logicalPage, physicalPage, offsets) => {
  expect(getCenterPhysicalIndex(logicalPage)).toBe(physicalPage);
  expect(computeInfiniteCarouselWindow(null, 2, logicalPage, (_, offset) => offset)).toEqual(offsets);
});

// Each month is counted from the base itself, so March gets its 31st back after February's 28th.
test('the months around a month end', () => {
  const months = computeInfiniteDateWindow(toDate('2025-01-31'), 2, 2, 'month');
  expect(months.map(formatDateToYMD)).toEqual([
    '2024-11-30',
    '2024-12-31',
    '2025-01-31',
    '2025-02-28',
    '2025-03-31',
  ]);
});
