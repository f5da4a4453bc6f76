import { expect, test } from 'vitest';
import { formatDateToYMD } from '#core/dates/day.ts';
import { describeInZones } from '#core/dates/zones/describeInZones.ts';
import { findAnchors } from './anchorDates.ts';

describeInZones(() => {
  test.each([
    [
      '2025-06-15 12:00',
      {
        threeDaysAgo: '2025-06-12',
        monday: '2025-06-09',
        wednesday: '2025-06-11',
        saturday: '2025-06-14',
        sunday: '2025-06-08',
        firstOfMonth: '2025-06-01',
        fifteenth: '2025-06-15',
        thirtyFirst: '2025-05-31',
        leapDay: '2024-02-29',
        dayBeforeLeapDay: '2024-02-28',
        commonFebruaryEnd: '2025-02-28',
        lastYearStart: '2024-01-01',
        lastYearEnd: '2024-12-31',
      },
    ],
    [
      '2024-03-01 00:00',
      {
        threeDaysAgo: '2024-02-27',
        firstOfMonth: '2024-03-01',
        fifteenth: '2024-02-15',
        thirtyFirst: '2024-01-31',
        leapDay: '2024-02-29',
        commonFebruaryEnd: '2023-02-28',
      },
    ],
    ['2024-02-28 23:59', { leapDay: '2020-02-29', commonFebruaryEnd: '2023-02-28' }],
    ['2025-03-31 12:00', { thirtyFirst: '2025-03-31', commonFebruaryEnd: '2025-02-28' }],
    ['2025-09-30 12:00', { thirtyFirst: '2025-08-31', firstOfMonth: '2025-09-01' }],
  ])('the days behind %s', (now, expected) => {
    const days = Object.entries(findAnchors(new Date(now))).map(([name, date]) => [
      name,
      formatDateToYMD(date),
    ]);
    expect(Object.fromEntries(days)).toMatchObject(expected);
  });
});
