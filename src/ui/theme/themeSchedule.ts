// Whether it is time for the dark theme, and when that changes next.
import { addDays } from 'date-fns/addDays';
import { getSolarMinutes } from './sunTimes.ts';
import type { ThemeMode } from './ThemeMode.ts';

export const DEFAULT_THEME_LIGHT_AT = '07:00';
export const DEFAULT_THEME_DARK_AT = '19:00';

type ClockText = string | null | undefined;

/** Equal times are never dark. */
export function isDarkByClock(now: Date, lightAt: ClockText, darkAt: ClockText): boolean {
  const minutes = now.getHours() * 60 + now.getMinutes();
  const light = hmToMinutes(lightAt);
  const dark = hmToMinutes(darkAt);
  return light <= dark
    ? light < dark && (minutes >= dark || minutes < light)
    : minutes >= dark && minutes < light;
}

/** Today's sunrise and sunset as clock times. */
function sunClock(day: Date): { sunrise: string; sunset: string } {
  const { sunrise, sunset } = getSolarMinutes(day);
  return { sunrise: minutesToHm(sunrise), sunset: minutesToHm(sunset) };
}

export function isDarkBySolar(now: Date = new Date()): boolean {
  const { sunrise, sunset } = sunClock(now);
  return isDarkByClock(now, sunrise, sunset);
}

export function shouldUseDarkByTimeMode(
  mode: ThemeMode,
  lightAt: ClockText,
  darkAt: ClockText,
  now: Date = new Date(),
): boolean {
  if (mode === 'solar') return isDarkBySolar(now);
  return isDarkByClock(
    now,
    normalizeHm(lightAt, DEFAULT_THEME_LIGHT_AT),
    normalizeHm(darkAt, DEFAULT_THEME_DARK_AT),
  );
}

function nextClockSwitch(lightAt: string, darkAt: string, now: Date): Date | null {
  if (lightAt === darkAt) return null;
  const [first = null] = [lightAt, darkAt]
    .map((time) => hmToDate(time, now))
    .map((date) => (date > now ? date : addDays(date, 1)))
    .toSorted((a, b) => a.getTime() - b.getTime());
  return first;
}

function nextSolarSwitch(now: Date): Date {
  const target = isDarkBySolar(now) ? 'sunrise' : 'sunset';
  const onDay = (day: Date) => {
    const date = new Date(day);
    date.setHours(0, getSolarMinutes(day)[target], 0, 0);
    return date;
  };
  const today = onDay(now);
  return today > now ? today : onDay(addDays(now, 1));
}

/** Null when the mode does not follow the time of day, or its two times are one. */
export function getNextThemeSwitchAt(
  mode: ThemeMode,
  lightAt: ClockText,
  darkAt: ClockText,
  now: Date = new Date(),
): Date | null {
  if (mode === 'solar') return nextSolarSwitch(now);
  if (mode !== 'schedule') return null;
  return nextClockSwitch(
    normalizeHm(lightAt, DEFAULT_THEME_LIGHT_AT),
    normalizeHm(darkAt, DEFAULT_THEME_DARK_AT),
    now,
  );
}

export function formatSolarTodayDesc(now: Date = new Date()): string {
  const { sunrise, sunset } = sunClock(now);
  return `今天约 ${sunrise} 用浅色，${sunset} 换成深色`;
}

const MINUTES_A_DAY = 24 * 60;

/** Clock times are stored as "HH:MM". "7:05" reads as "07:05"; what is no clock time gives the fallback. */
export function normalizeHm(text: string | null | undefined, fallback: string): string {
  const found = /^(\d{1,2}):(\d{2})$/.exec(text?.trim() ?? '');
  const [hour = '', minute = ''] = found?.slice(1) ?? [];
  return found && Number(hour) < 24 && Number(minute) < 60 ? `${hour.padStart(2, '0')}:${minute}` : fallback;
}

function hmToMinutes(text: string | null | undefined): number {
  const [hour = 0, minute = 0] = normalizeHm(text, '00:00').split(':').map(Number);
  return hour * 60 + minute;
}

/** Counts beyond a day, on either side, wrap around. */
export function minutesToHm(minutes: number): string {
  const ofDay = ((minutes % MINUTES_A_DAY) + MINUTES_A_DAY) % MINUTES_A_DAY;
  return [Math.floor(ofDay / 60), ofDay % 60].map((part) => String(part).padStart(2, '0')).join(':');
}

/** That time on the calendar day of `day`. */
export function hmToDate(text: string | null | undefined, day: Date = new Date()): Date {
  const date = new Date(day);
  date.setHours(0, hmToMinutes(text), 0, 0);
  return date;
}
