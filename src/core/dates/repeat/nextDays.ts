// Where repeats go on: the next day that counts after one that has passed.
import { addMonths } from 'date-fns/addMonths';
import { differenceInCalendarMonths } from 'date-fns/differenceInCalendarMonths';
import { dayNumber, getTomorrow, moveDays } from '#core/dates/day.ts';
import { isWeekday, MEMORY_CURVE_DAYS } from './compareDays.ts';

export function nextInDays(first: Date, passed: Date, interval: number): Date {
  const days = dayNumber(passed) - dayNumber(first);
  return moveDays(passed, interval - (days % interval));
}

/** Counted from the first day each time: 31 January, 28 February, 31 March. */
export function nextInMonths(first: Date, passed: Date, interval: number): Date {
  const months = differenceInCalendarMonths(passed, first);
  const step = months - (months % interval);
  const candidate = addMonths(first, step);
  return dayNumber(candidate) > dayNumber(passed) ? candidate : addMonths(first, step + interval);
}

export function nextWorkday(passed: Date): Date {
  let day = getTomorrow(passed);
  while (!isWeekday(day)) day = getTomorrow(day);
  return day;
}

export function nextReviewDay(first: Date, passed: Date): Date | null {
  const daysPassed = dayNumber(passed) - dayNumber(first);
  const next = MEMORY_CURVE_DAYS.find((days) => days > daysPassed);
  return next === undefined ? null : moveDays(first, next);
}
