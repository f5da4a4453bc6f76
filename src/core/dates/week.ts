// Weeks that begin on the user's first day of the week, or on the one that is asked for.
import { zhCN } from 'date-fns/locale/zh-CN';
import { setDefaultOptions } from 'date-fns/setDefaultOptions';
import { type DateInput, dayNumber, endOfDay, moveDays, toDate } from './day.ts';

/** The weekday numbers that a week can begin with. */
export const WEEK_STARTS = [0, 1, 6] as const;
export type WeekStartDay = (typeof WEEK_STARTS)[number];

export const MONDAY = 1;

/** Also for date-fns. Only the week-start store changes it. */
let weekStart: WeekStartDay = MONDAY;

export const getWeekStart = (): WeekStartDay => weekStart;

/** Every date-fns call without options of its own follows: Chinese names, weeks from the given day. */
export function applyLocale(day: WeekStartDay): void {
  weekStart = day;
  const locale = { ...zhCN, options: { ...zhCN.options, weekStartsOn: day } };
  setDefaultOptions({ weekStartsOn: day, locale });
}

applyLocale(MONDAY);

/** 1 January 1970, day 0 of `dayNumber`, was a Thursday. */
const WEEKDAY_OF_DAY_0 = 4;

/** Days from one weekday to the next time that the other comes, 0 to 6. */
const daysBetweenWeekdays = (from: number, to: number) => (to - from + 7) % 7;

export function startOfWeekWithLocal(date: Date, firstDay: number = weekStart): Date {
  return moveDays(date, -daysBetweenWeekdays(firstDay, date.getDay()));
}

export function endOfWeekWithLocal(date: Date): Date {
  return endOfDay(moveDays(date, daysBetweenWeekdays(date.getDay(), getLastDayOfWeek())));
}

/** How many times a new week begins between the two; negative when `later` comes first. */
export function differenceInCalendarWeeksLocal(
  later: Date,
  earlier: Date,
  firstDay: number = weekStart,
): number {
  return weekNumber(later, firstDay) - weekNumber(earlier, firstDay);
}

function weekNumber(date: Date, firstDay: number): number {
  return Math.floor((dayNumber(date) + WEEKDAY_OF_DAY_0 - firstDay) / 7);
}

/** A weekday number. */
export function getLastDayOfWeek(): number {
  return (getWeekStart() + 6) % 7;
}

/** Sorts the list itself, from the first day of the week to the last. */
export function sortWeekDayWithLocal(weekDays: number[], firstDay: number = weekStart): number[] {
  return weekDays.sort((a, b) => daysBetweenWeekdays(firstDay, a) - daysBetweenWeekdays(firstDay, b));
}

/** The seven midnights of the week that holds the date. */
export function getAllDaysOfWeek(date: DateInput): Date[] {
  const first = startOfWeekWithLocal(toDate(date));
  return Array.from({ length: 7 }, (_, days) => moveDays(first, days));
}

export const getCurrentWeek = (): Date[] => getAllDaysOfWeek(new Date());

export function isCurrentWeek(date: DateInput): boolean {
  return differenceInCalendarWeeksLocal(toDate(date), new Date()) === 0;
}

/** The first and last day of the week that begins on the given day. */
export function getMonthsFromWeekOfStart(firstDay: DateInput): [Date, Date] {
  const first = toDate(firstDay);
  return [first, moveDays(first, 6)];
}
