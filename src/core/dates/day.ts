// Instants and calendar days: the day text "YYYY-MM-DD", the bounds of a local day, the device's zone.
import { TZDate } from '@date-fns/tz';

/** A moment as records and their plain copies hold it: a date, an ISO text or milliseconds. */
export type DateInput = Date | string | number;

/** The instant as a fresh date. A bare day text means local midnight, not midnight in UTC. */
export function toDate(date: DateInput): Date {
  return typeof date === 'string' && date.length === 10 ? dateFromDateOnly(date) : new Date(date);
}

/** Local midnight of the day that a day text names. */
export function dateFromDateOnly(dayText: string): Date {
  const [year = NaN, month = NaN, day = NaN] = dayText.split('-').map(Number);
  return new Date(year, month - 1, day);
}

export function formatDateToYMD(date: Date): string {
  const year = String(date.getFullYear()).padStart(4, '0');
  const month = String(date.getMonth() + 1).padStart(2, '0');
  const day = String(date.getDate()).padStart(2, '0');
  return `${year}-${month}-${day}`;
}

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

export const getCurrentTimezone = getDeviceTimezone;

/** The calendar day of an instant in a zone; without a zone, or in one that this device doesn't know, the local day. */
export function getDateStringInTimezone(date: Date, zone?: string | null): string {
  const there = zone ? new TZDate(date.getTime(), zone) : date;
  return formatDateToYMD(Number.isNaN(there.getTime()) ? date : there);
}
