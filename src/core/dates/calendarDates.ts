// The days of a month grid: the month, padded with its neighbours to whole weeks.
import { format } from 'date-fns/format';
import { type DateInput, formatDateToYMD, moveDays, toDate } from './day.ts';
import { weekStartStore } from './weekStartStore.ts';

export interface CalendarDate {
  /** "YYYY-MM-DD" */
  day: string;
  /** Empty, for the caller to fill. */
  tasks: unknown[];
}

/** `month` is "YYYY-MM", `weekStart` the weekday number of the first column. */
export function getCalendarDates(month: string, weekStart: number): CalendarDate[] {
  const first = toDate(`${month}-01`);
  const last = new Date(first.getFullYear(), first.getMonth() + 1, 0);
  const lead = (first.getDay() - weekStart + 7) % 7;
  const trail = (weekStart + 6 - last.getDay()) % 7;
  return Array.from({ length: lead + last.getDate() + trail }, (_, cell) => ({
    day: formatDateToYMD(moveDays(first, cell - lead)),
    tasks: [],
  }));
}

/** The grid for the user's first day of the week. No React hook: it reads the setting when it is called. */
export function useCalendarDates(month: string): CalendarDate[] {
  return getCalendarDates(month, weekStartStore.weekStartDay);
}

export interface CalendarMonth {
  y: number;
  /** 0 is January. */
  m: number;
  /** "YYYY-MM" */
  key: string;
}

/** The months from n before to n after the date's month. */
export function useDataSource(date: DateInput, n = 20): CalendarMonth[] {
  const middle = toDate(date);
  return Array.from({ length: 2 * n + 1 }, (_, place) => {
    const month = new Date(middle.getFullYear(), middle.getMonth() + place - n, 1);
    return { y: month.getFullYear(), m: month.getMonth(), key: format(month, 'yyyy-MM') };
  });
}
