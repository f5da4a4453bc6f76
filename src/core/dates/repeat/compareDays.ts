// What two days have in common, and what kind of day one is: the tests that repeat rules are made of.
import { dayNumber, moveDays } from '#core/dates/day.ts';

/** Days after the first day on which something learnt is due for review. */
export const MEMORY_CURVE_DAYS = [0, 1, 2, 4, 7, 15, 30];

/** A listed day that the month is too short for falls on its last day. */
export function isListedDayOfMonth(day: Date, monthDays: readonly number[]): boolean {
  const number = day.getDate();
  return monthDays.includes(number) || (monthDays.some((listed) => listed > number) && isLastDayOfMonth(day));
}

export function isSameDayInWeek(a: Date, b: Date): boolean {
  return a.getDay() === b.getDay();
}

/** The 31st also falls on the last day of a shorter month. */
export function isSameDayInMonth(day: Date, first: Date): boolean {
  return isListedDayOfMonth(day, [first.getDate()]);
}

/** 29 February also falls on 28 February of a common year. */
export function isSameDayInYear(day: Date, first: Date): boolean {
  return day.getMonth() === first.getMonth() && isSameDayInMonth(day, first);
}

export function isWeekday(date: Date): boolean {
  return date.getDay() !== 0 && date.getDay() !== 6;
}

export function isLastDayOfMonth(date: Date): boolean {
  return moveDays(date, 1).getDate() === 1;
}

export function checkMemoryCurveDay(day: Date, first: Date): boolean {
  return MEMORY_CURVE_DAYS.includes(dayNumber(day) - dayNumber(first));
}
