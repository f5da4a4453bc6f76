// The days of a month grid: the month, padded with its neighbours to whole weeks.
import { formatDateToYMD, moveDays, toDate } from './day.ts';
import { weekStartStore } from './weekStartStore.ts';

interface CalendarDate {
  /** "YYYY-MM-DD" */
  day: string;
}

/** `month` is "YYYY-MM", `weekStart` the weekday number of the first column. */
export function getCalendarDates(month: string, weekStart: number): CalendarDate[] {
  const first = toDate(`${month}-01`);
  const last = new Date(first.getFullYear(), first.getMonth() + 1, 0);
  const lead = (first.getDay() - weekStart + 7) % 7;
  const trail = (weekStart + 6 - last.getDay()) % 7;
  return Array.from({ length: lead + last.getDate() + trail }, (_, cell) => ({
    day: formatDateToYMD(moveDays(first, cell - lead)),
  }));
}

/** The grid for the user's first day of the week. No React hook: it reads the setting when it is called. */
export function useCalendarDates(month: string): CalendarDate[] {
  return getCalendarDates(month, weekStartStore.weekStartDay);
}
