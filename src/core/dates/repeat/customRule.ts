// Repeats that a user has put together: every so many days, or chosen days of every so many weeks or months.
import { addMonths } from 'date-fns/addMonths';
import { differenceInCalendarMonths } from 'date-fns/differenceInCalendarMonths';
import { getDaysInMonth } from 'date-fns/getDaysInMonth';
import { startOfMonth } from 'date-fns/startOfMonth';
import { dayNumber, moveDays } from '#core/dates/day.ts';
import {
  differenceInCalendarWeeksLocal,
  sortWeekDayWithLocal,
  startOfWeekWithLocal,
} from '#core/dates/week.ts';
import { isListedDayOfMonth } from './compareDays.ts';
import { nextInDays } from './nextDays.ts';
import type { RepeatInfo } from './repeatInfo.ts';
import type { RepeatRule } from './repeatRules.ts';

/** null for a kind that this version doesn't know. */
export function customRule(info: RepeatInfo): RepeatRule | null {
  const interval = info.interval || 1;
  const { weekInfo, weekStart } = info;
  const monthDays = info.monthInfo ?? [];
  switch (info.customType) {
    case 'DAY':
      return {
        fallsOn: (day, first) => (dayNumber(day) - dayNumber(first)) % interval === 0,
        next: (first, passed) => nextInDays(first, passed, interval),
      };
    case 'WEEK':
      return {
        fallsOn: (day, first) =>
          Boolean(weekInfo?.includes(day.getDay())) &&
          differenceInCalendarWeeksLocal(day, first, weekStart) % interval === 0,
        next: (first, passed) => getNextDayWithWeekInterval(first, passed, interval, info),
      };
    case 'MONTH':
      return {
        fallsOn: (day, first) =>
          isListedDayOfMonth(day, monthDays) && differenceInCalendarMonths(day, first) % interval === 0,
        next: (first, passed) => getNextDayWithMonthInterval(first, passed, interval, monthDays),
      };
    default:
      return null;
  }
}

/** The next chosen weekday in this week or, when it holds none any more, in the next week that counts. */
function getNextDayWithWeekInterval(
  first: Date,
  passed: Date,
  interval: number,
  { weekInfo, weekStart }: RepeatInfo,
): Date | null {
  const sorted = sortWeekDayWithLocal([...(weekInfo ?? [])], weekStart);
  const weeksSinceHit = differenceInCalendarWeeksLocal(passed, first, weekStart) % interval;
  const chosenIn = (week: Date) => sorted.map((weekDay) => moveDays(week, (weekDay - week.getDay() + 7) % 7));
  const thisWeek = startOfWeekWithLocal(passed, weekStart);
  const left = weeksSinceHit === 0 ? chosenIn(thisWeek).find((day) => day > passed) : undefined;
  return left ?? chosenIn(moveDays(thisWeek, 7 * (interval - weeksSinceHit)))[0] ?? null;
}

/** The next listed day in this month or, when it holds none any more, in the next month that counts. */
function getNextDayWithMonthInterval(
  first: Date,
  passed: Date,
  interval: number,
  monthDays: readonly number[],
): Date | null {
  const sorted = monthDays.toSorted((a, b) => a - b);
  const monthsSinceHit = differenceInCalendarMonths(passed, first) % interval;
  const listedIn = (month: Date) =>
    sorted.map((day) => moveDays(month, Math.min(day, getDaysInMonth(month)) - 1));
  const thisMonth = startOfMonth(passed);
  const left = monthsSinceHit === 0 ? listedIn(thisMonth).find((day) => day > passed) : undefined;
  return left ?? listedIn(addMonths(thisMonth, interval - monthsSinceHit))[0] ?? null;
}
