/*
 * Checks that day texts, day bounds and day numbers agree with each other through a whole year,
 * and that clock times and foreign zones lead to the right day. The cases run under
 * describeInZones, whose zone is expected to be that of the device.
 */
import { expect, test } from 'vitest';
import {
  combineDate,
  dateFromDateOnly,
  dayNumber,
  endOfDay,
  formatDateToYMD,
  getDateStringInTimezone,
  getTomorrow,
  setSecondsToZero,
  startOfDay,
} from './day.ts';
import { describeInZones } from './zones/describeInZones.ts';

describeInZones((zone) => {
  test('every day of a year leads to the next, whatever the clocks do', () => {
    let day = dateFromDateOnly('2025-01-01');
    for (let place = 0; place < 365; place++) {
      // The expected text is worked out in UTC, which has no clock changes, so it can't share an
      // error with the local dates.
      const text = new Date(Date.UTC(2025, 0, 1 + place)).toISOString().slice(0, 10);
      expect([day, startOfDay(day), endOfDay(day)].map(formatDateToYMD)).toEqual([text, text, text]);
      expect([dayNumber(day), dayNumber(endOfDay(day))]).toEqual([dayNumber(text), dayNumber(text)]);
      // Where a clock change skips midnight the day starts later, at 01:00 for instance; the
      // millisecond before must still belong to another day.
      expect(formatDateToYMD(new Date(startOfDay(day).getTime() - 1))).not.toBe(text);
      day = getTomorrow(day);
    }
    expect(formatDateToYMD(day)).toBe('2026-01-01');
  });

  test('a combined date has the day of one and the clock time of the other', () => {
    const wholeDay = endOfDay('2025-01-01');
    expect(combineDate(new Date('2025-03-10T08:00'), wholeDay)).toEqual(endOfDay('2025-03-10'));
    expect(setSecondsToZero(new Date('2025-03-10T08:30:45.123'))).toEqual(new Date('2025-03-10T08:30'));
    // The second 01:30 of that night in New York.
    expect(setSecondsToZero(new Date('2025-11-02T06:30:45Z'))).toEqual(new Date('2025-11-02T06:30Z'));
  });

  // In January Chatham is 13:45 ahead of UTC, so 10:30Z is already 00:15 on the 6th there.
  test.each([
    ['2025-01-05T17:00Z', 'Asia/Shanghai', '2025-01-06'],
    ['2025-01-05T17:00Z', 'America/Los_Angeles', '2025-01-05'],
    ['2025-01-05T10:30Z', 'Pacific/Chatham', '2025-01-06'],
  ])('%s in %s is on %s', (instant, there, day) => {
    expect(getDateStringInTimezone(new Date(instant), there)).toBe(day);
  });

  // An unknown zone name gives a date whose time is NaN, and getDateStringInTimezone then falls
  // back to the local day.
  test.each([null, '', 'Nowhere/Atlantis'])('the zone %j is that of the device', (there) => {
    const instant = new Date('2025-01-05T17:00Z');
    expect(getDateStringInTimezone(instant, there)).toBe(getDateStringInTimezone(instant, zone));
  });
});
