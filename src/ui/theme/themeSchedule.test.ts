/*
 * Checks when the dark theme applies and when that changes next, by fixed clock times and by the
 * sun. Dates are built and read in local time, so the solar tests set `process.env.TZ` before they
 * create any date, and the hook after each test puts the machine's zone back.
 */
import { afterEach, expect, test } from 'vitest';
import { getSolarMinutes } from './sunTimes.ts';
import { coerceThemeMode, type ThemeMode } from './ThemeMode.ts';
import {
  formatSolarTodayDesc,
  getNextThemeSwitchAt,
  isDarkByClock,
  isDarkBySolar,
  minutesToHm,
  normalizeHm,
} from './themeSchedule.ts';

/**
 * Read once at load, before a test can change it.
 */
const machineZone = process.env.TZ;
afterEach(() => {
  // Assigning undefined to an environment variable would store the text "undefined", so an unset
  // zone has to be deleted.
  if (machineZone === undefined) delete process.env.TZ;
  else process.env.TZ = machineZone;
});

/**
 * Without an offset the text is read as local time, which the schedule also works in.
 */
const at = (text: string) => new Date(`2025-03-11T${text}`);
const nextSolarSwitch = (now: string) => getNextThemeSwitchAt('solar', null, null, new Date(now));

test.each([undefined, '', 'system', 'Dark'])('%j is no stored mode', (text) => {
  expect(coerceThemeMode(text)).toBe('light');
});

test.each([
  [' 7:05 ', '07:05'],
  ['23:59', '23:59'],
  ['7:5', 'none'],
  ['24:00', 'none'],
  ['23:60', 'none'],
  ['123:00', 'none'],
  [null, 'none'],
])('the clock time %j reads as %s', (text, expected) => {
  expect(normalizeHm(text, 'none')).toBe(expected);
});

// Each time belongs to the theme that it starts: 07:00 is already light, 19:00 already dark. With
// light from 19:00 and dark from 07:00, the dark span lies within one day instead of crossing
// midnight.
test.each([
  ['07:00', '19:00', '06:59', true],
  ['07:00', '19:00', '07:00', false],
  ['07:00', '19:00', '18:59', false],
  ['07:00', '19:00', '19:00', true],
  ['19:00', '07:00', '07:00', true],
  ['19:00', '07:00', '18:59', true],
  ['19:00', '07:00', '19:00', false],
  ['19:00', '07:00', '06:59', false],
  ['07:00', '07:00', '07:00', false],
])('light from %s, dark from %s: at %s dark is %s', (lightAt, darkAt, time, isDark) => {
  expect(isDarkByClock(at(time), lightAt, darkAt)).toBe(isDark);
});

// A switch must lie strictly after now: at exactly 19:00 the next one is 07:00 tomorrow. Times are
// normalized before they are compared, so "08:00" and "8:00" are equal and there is no switch,
// while "soon" and null give the defaults.
test.each<[ThemeMode, string | null, string | null, string, Date | null]>([
  ['schedule', '07:00', '19:00', '06:00', at('07:00')],
  ['schedule', '07:00', '19:00', '07:00:00.001', at('19:00')],
  ['schedule', '07:00', '19:00', '19:00', new Date('2025-03-12T07:00')],
  ['schedule', 'soon', null, '06:00', at('07:00')],
  ['schedule', '08:00', '8:00', '06:00', null],
  ['auto', '07:00', '19:00', '06:00', null],
])('%s, light from %s, dark from %s: after %s comes %s', (mode, lightAt, darkAt, time, next) => {
  expect(getNextThemeSwitchAt(mode, lightAt, darkAt, at(time))).toEqual(next);
});

test.each([
  ['Asia/Shanghai', '2024-06-21', '04:50', '19:01'],
  ['Europe/London', '2024-06-21', '04:43', '21:22'],
  ['America/New_York', '2024-06-21', '05:25', '20:31'],
  ['Asia/Tokyo', '2025-01-01', '06:51', '16:38'],
  ['Asia/Kolkata', '2024-06-21', '04:53', '18:24'],
  ['Australia/Sydney', '2024-12-21', '05:41', '20:06'],
  // No city of the table: latitude 32, longitude 120
  ['Asia/Manila', '2024-06-21', '04:54', '19:09'],
])('the sun in %s on %s', (zone, day, sunrise, sunset) => {
  process.env.TZ = zone;
  const noon = new Date(`${day}T12:00`);
  const times = getSolarMinutes(noon);
  expect([minutesToHm(times.sunrise), minutesToHm(times.sunset)]).toEqual([sunrise, sunset]);
  // The same day gives the same times, also in its first hour of summer time.
  expect(getSolarMinutes(new Date(`${day}T00:10`))).toEqual(times);
});

// At latitude 70 the cosine of the hour angle leaves the range -1 to 1 on both days, so there is
// no rise or set to compute.
test.each([
  ['day', '2024-06-21'],
  ['night', '2024-12-21'],
])('polar %s gives the usual times', (_, day) => {
  const tromso = { latitude: 70, longitude: 19 };
  expect(getSolarMinutes(new Date(`${day}T12:00`), tromso)).toEqual({ sunrise: 360, sunset: 1080 });
});

test('the solar mode switches at sunrise and sunset, tomorrow with tomorrow’s times', () => {
  process.env.TZ = 'Europe/London';
  expect(nextSolarSwitch('2025-03-28T03:00')).toEqual(new Date('2025-03-28T05:46'));
  expect(nextSolarSwitch('2025-03-28T12:00')).toEqual(new Date('2025-03-28T18:27'));
  // Summer time begins in that night.
  expect(nextSolarSwitch('2025-03-29T22:00')).toEqual(new Date('2025-03-30T06:41'));
  // Today's sunrise is past by 22:00, so the switch above comes from the next day's own
  // calculation, with that day's offset.
  expect(isDarkBySolar(new Date('2025-03-29T22:00'))).toBe(true);
  expect(formatSolarTodayDesc(new Date('2024-06-21T12:00'))).toBe('今天约 04:43 用浅色，21:22 换成深色');
});
