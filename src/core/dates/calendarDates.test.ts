/*
 * Pins the length and both edge days of month grids for weeks from Sunday, Monday and Saturday.
 */
import { expect, test } from 'vitest';
import { getCalendarDates } from './calendarDates.ts';
import { describeInZones } from './zones/describeInZones.ts';

describeInZones(() => {
  // February 2025 in weeks from Monday: the 1st is a Saturday, so 5 days lead and 2 trail, and 5 +
  // 28 + 2 makes 35 cells.
  test.each([
    ['2025-02', 6, 28, '2025-02-01', '2025-02-28'],
    ['2025-02', 1, 35, '2025-01-27', '2025-03-02'],
    ['2026-02', 0, 28, '2026-02-01', '2026-02-28'],
    ['2025-03', 1, 42, '2025-02-24', '2025-04-06'],
    ['2025-12', 1, 35, '2025-12-01', '2026-01-04'],
  ])('%s in weeks from day %i has %i cells, %s to %s', (month, weekStart, length, first, last) => {
    const days = getCalendarDates(month, weekStart).map(({ day }) => day);
    expect([days.length, days[0], days.at(-1)]).toEqual([length, first, last]);
    expect(new Set(days).size).toBe(length);
  });
});
