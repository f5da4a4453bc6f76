/*
 * Checks the zones guessed from stored day starts and day ends, on one device east of UTC and one
 * west of it. Both are needed because some instants fit two offsets, and then the side of the
 * device decides.
 */
import { afterEach, describe, expect, test, vi } from 'vitest';
import { guessTimezoneFromDayStart, guessTimezoneFromWholeDay } from './guessTimezone.ts';

const before = process.env.TZ;
// An undefined value assigned to process.env would become the text "undefined", so a variable that
// was not set is deleted.
afterEach(() => {
  if (before === undefined) delete process.env.TZ;
  else process.env.TZ = before;
});

const EAST = 'Europe/Berlin';
const WEST = 'America/Chicago';
const at = (clock: string) => new Date(`2025-01-05T${clock}Z`);

describe.each([EAST, WEST])('on a device in %s', (device) => {
  // 18:15 is 18.25 hours, and 24 - 18.25 gives 5.75, Kathmandu. 10:15 means 13.75 in the east,
  // which the table has, or -10.25 in the west, which it lacks, so the device's zone stands in.
  test.each([
    ['16:00', 'Asia/Shanghai'],
    ['05:00', 'America/Panama'],
    ['00:00', 'Africa/Abidjan'],
    ['18:15', 'Asia/Kathmandu'],
    ['03:30', 'America/St_Johns'],
    ['13:30', 'Australia/Darwin'],
    ['12:00', 'Pacific/Tarawa'],
    ['10:00', device === EAST ? 'Pacific/Kiritimati' : 'Pacific/Honolulu'],
    ['11:00', device === EAST ? 'Pacific/Tongatapu' : 'Pacific/Midway'],
    ['10:15', device === EAST ? 'Pacific/Chatham' : device],
    ['11:30', device],
  ])('a day that starts at %s UTC is one of %s', (clock, zone) => {
    process.env.TZ = device;
    expect(guessTimezoneFromDayStart(at(clock))).toBe(zone);
  });

  // The missing minute is added first: 15:59 counts as 16:00 and gives UTC+8. 16:29 would give
  // 7.5, which has no entry.
  test.each([
    ['15:59:59.999', 'Asia/Shanghai'],
    ['23:59', 'Africa/Abidjan'],
    ['04:59', 'America/Panama'],
    ['18:14', 'Asia/Kathmandu'],
    ['03:29', 'America/St_Johns'],
    ['12:59', 'Pacific/Pohnpei'],
    ['09:59', device === EAST ? 'Pacific/Kiritimati' : 'Pacific/Honolulu'],
    ['11:59', device === EAST ? 'Pacific/Tarawa' : 'Pacific/Midway'],
    ['16:29', device],
    ['10:14', device],
  ])('a day that ends at %s UTC is one of %s', (clock, zone) => {
    process.env.TZ = device;
    expect(guessTimezoneFromWholeDay(at(clock))).toBe(zone);
  });
});

// A single millisecond past 16:00 is enough to be refused.
test('an instant that is no midnight anywhere gives the zone of the device, with a warning', () => {
  process.env.TZ = EAST;
  const warn = vi.spyOn(console, 'warn').mockImplementation(() => {});
  expect(guessTimezoneFromDayStart(at('16:00:00.001'))).toBe(EAST);
  expect(warn).toHaveBeenCalledWith(
    '[timezoneUtils] guessTimezoneFromDayStart: 输入不是标准的开始时间 2025-01-05T16:00:00.001Z (分=0, 秒=0, 毫秒=1)，使用设备时区',
  );
  warn.mockRestore();
});
