// Instants and calendar days: the day text "YYYY-MM-DD", the bounds of a local day, the device's zone.
// Everything is read in the device's zone. Nothing of the project is imported here, so that every layer can use it.
import { TZDate } from '@date-fns/tz';

/** A moment as records and their plain copies hold it: a date, an ISO text or milliseconds. */
export type DateInput = Date | string | number;

/** The instant as a fresh date. A bare day text means local midnight, not midnight in UTC. */
export function toDate(date: DateInput): Date {
  return typeof date === 'string' && date.length === 10 ? dateFromDateOnly(date) : new Date(date);
}

/** Local midnight of the day that a day text names. */
export function dateFromDateOnly(dayText: string): Date {
  return new Date(Number(dayText.slice(0, 4)), Number(dayText.slice(5, 7)) - 1, Number(dayText.slice(8)));
}

export function formatDateToYMD(date: Date): string {
  const year = String(date.getFullYear()).padStart(4, '0');
  const month = String(date.getMonth() + 1).padStart(2, '0');
  const day = String(date.getDate()).padStart(2, '0');
  return `${year}-${month}-${day}`;
}

/** The days that every month has, seen without a calendar: thousands of texts are looked at in a moment. */
const IN_ANY_MONTH = /^[1-9]\d{3}-(?:0[1-9]|1[0-2])-(?:0[1-9]|1\d|2[0-8])$/;

/** The text if it names a day, else null: what other devices have stored may be any text. */
export const knownDay = (dayText?: string | null): string | null =>
  dayText && (IN_ANY_MONTH.test(dayText) || formatDateToYMD(dateFromDateOnly(dayText)) === dayText)
    ? dayText
    : null;

export function startOfDay(date: DateInput): Date {
  const start = toDate(date);
  start.setHours(0, 0, 0, 0);
  return start;
}

export function endOfDay(date: DateInput): Date {
  const end = toDate(date);
  end.setHours(23, 59, 59, 999);
  return end;
}

export function getDeviceTimezone(): string {
  return Intl.DateTimeFormat().resolvedOptions().timeZone;
}

/** The calendar day of an instant in a zone; without a zone, or in one that this device doesn't know, the local day. */
export function getDateStringInTimezone(date: Date, zone?: string | null): string {
  const there = zone ? new TZDate(date.getTime(), zone) : date;
  return formatDateToYMD(Number.isNaN(there.getTime()) ? date : there);
}

/** Calendar days that the instant lies later here than in the zone. */
export function getDayShift(date: Date, zone?: string | null): number {
  return dayNumber(date) - dayNumber(getDateStringInTimezone(date, zone));
}

/** Local midnight so many calendar days after the date's day; clock changes don't disturb it. */
export function moveDays(date: Date, days: number): Date {
  return new Date(date.getFullYear(), date.getMonth(), date.getDate() + days);
}

export function getTomorrow(day: Date): Date {
  return moveDays(day, 1);
}

/** The day of the first date with the clock time of the second. */
export function combineDate(day: Date, clock: Date): Date {
  return new Date(
    day.getFullYear(),
    day.getMonth(),
    day.getDate(),
    clock.getHours(),
    clock.getMinutes(),
    clock.getSeconds(),
    clock.getMilliseconds(),
  );
}

/** Setting the clock instead would move an instant in the hour that a clock change repeats. */
export function setSecondsToZero(date: Date): Date {
  return new Date(date.getTime() - date.getSeconds() * 1000 - date.getMilliseconds());
}

const MILLISECONDS_PER_UTC_DAY = 86_400_000;

/** Calendar days since 1 January 1970: one number for a day text and all instants of that local day. */
export function dayNumber(day: Date | string): number {
  const utcMidnight =
    typeof day === 'string' ? Date.parse(day) : Date.UTC(day.getFullYear(), day.getMonth(), day.getDate());
  return utcMidnight / MILLISECONDS_PER_UTC_DAY;
}

export function isSameDay(a: DateInput, b: DateInput): boolean {
  return dayNumber(toDate(a)) === dayNumber(toDate(b));
}
