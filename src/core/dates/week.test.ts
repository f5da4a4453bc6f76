import { startOfWeek } from 'date-fns/startOfWeek';
import { afterEach, expect, test } from 'vitest';
import { endOfDay, formatDateToYMD, toDate } from './day.ts';
import { describeInZones } from './zones/describeInZones.ts';
import {
  applyLocale,
  differenceInCalendarWeeksLocal,
  endOfWeekWithLocal,
  getAllDaysOfWeek,
  getLastDayOfWeek,
  getMonthsFromWeekOfStart,
  sortWeekDayWithLocal,
  type WeekStartDay,
} from './week.ts';

afterEach(() => applyLocale(1));

describeInZones(() => {
  test.each<[WeekStartDay, string, string, number, number[]]>([
    [1, '2025-03-10', '2025-03-16', 0, [1, 3, 0]],
    [0, '2025-03-09', '2025-03-15', 6, [0, 1, 3]],
    [6, '2025-03-08', '2025-03-14', 5, [0, 1, 3]],
  ])('weeks from day %i: 12 March 2025 lies in %s to %s', (weekStart, first, last, lastWeekDay, sorted) => {
    applyLocale(weekStart);
    const wednesday = new Date('2025-03-12T15:00');
    const days = getAllDaysOfWeek(wednesday);
    expect([days.length, days[0], days[6]]).toEqual([7, toDate(first), toDate(last)]);
    expect(endOfWeekWithLocal(wednesday)).toEqual(endOfDay(last));
    expect(startOfWeek(wednesday)).toEqual(toDate(first));
    expect(getLastDayOfWeek()).toBe(lastWeekDay);
    expect(sortWeekDayWithLocal([0, 3, 1])).toEqual(sorted);
  });

  test.each<[WeekStartDay, string, string, number]>([
    [1, '2025-03-09', '2025-03-08', 0],
    [0, '2025-03-09', '2025-03-08', 1],
    [6, '2025-03-08', '2025-03-07', 1],
    [1, '2025-03-07', '2025-03-31', -4],
    [1, '2026-01-01', '1969-12-25', 2923],
  ])('weeks from day %i: from %s back to %s', (weekStart, later, earlier, weeks) => {
    applyLocale(weekStart);
    expect(differenceInCalendarWeeksLocal(endOfDay(later), toDate(earlier))).toBe(weeks);
  });

  test('a week ends in the next month, in a leap year too', () => {
    const [first, last] = getMonthsFromWeekOfStart('2024-02-25');
    expect([formatDateToYMD(first), formatDateToYMD(last)]).toEqual(['2024-02-25', '2024-03-02']);
  });
});
