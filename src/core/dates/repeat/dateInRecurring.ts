// Does a repeat rule fall on a day? A month grid asks it of every rule on every day, so it has to stay cheap.
import { differenceInCalendarMonths } from 'date-fns/differenceInCalendarMonths';
import {
  checkMemoryCurveDay,
  isListedDayOfMonth,
  isSameDayInMonth,
  isSameDayInWeek,
  isSameDayInYear,
  isWeekday,
} from './compareDays.ts';
import { dateFromDateOnly, type DateInput, dayNumber, knownDay, moveDays, toDate } from '#core/dates/day.ts';
import { type RepeatInfo, RepeatType } from './repeatInfo.ts';
import { differenceInCalendarWeeksLocal } from '#core/dates/week.ts';

/** The answer. */
export const RepeatHitType = {
  /** The rule has no repeat. */
  unknown: -99,
  /** Before the first day of the series. */
  isEarly: -1,
  /** After its last day. */
  isLate: -2,
  /** Within the series, but not one of its days. */
  noHit: -3,
  isHit: 1,
} as const;
export type RepeatHitType = (typeof RepeatHitType)[keyof typeof RepeatHitType];

/** `taskTime` and `taskDateOnly` are those of the master task, `endDate` and `endDateOnly` those of the rule. */
export function dateInRecurring(
  day: DateInput,
  taskTime: DateInput,
  info: RepeatInfo,
  endDate?: DateInput | null,
  taskDateOnly?: string | null,
  endDateOnly?: string | null,
): RepeatHitType {
  return hitTest(taskTime, info, endDate, taskDateOnly, endDateOnly)(toDate(day));
}

/** The same answer for many days of one series: whatever doesn't depend on the day is worked out once. */
export function hitTest(
  taskTime: DateInput,
  info: RepeatInfo,
  endDate?: DateInput | null,
  taskDateOnly?: string | null,
  endDateOnly?: string | null,
): (day: Date) => RepeatHitType {
  if (!info.repeat) return () => RepeatHitType.unknown;
  const firstDay = knownDay(taskDateOnly);
  const first = firstDay ? dateFromDateOnly(firstDay) : toDate(taskTime);
  const firstNumber = dayNumber(first);
  // The rule and the end text speak of days in the series' own zone, the end date of a day here.
  const shift = info._dayShift ?? 0;
  const ruleFirst = shift === 0 ? first : moveDays(first, -shift);
  const lastDay = knownDay(endDateOnly);
  const lastNumber = lastDay ? dayNumber(lastDay) + shift : endDate ? dayNumber(toDate(endDate)) : Infinity;

  return (day) => {
    const number = dayNumber(day);
    if (number < firstNumber) return RepeatHitType.isEarly;
    if (number > lastNumber) return RepeatHitType.isLate;
    const ruleDay = shift === 0 ? day : moveDays(day, -shift);
    return fallsOn(ruleDay, ruleFirst, info) ? RepeatHitType.isHit : RepeatHitType.noHit;
  };
}

function fallsOn(day: Date, first: Date, info: RepeatInfo): boolean {
  switch (info.repeat) {
    case RepeatType.Daily:
      return true;
    case RepeatType.Weekly:
      return isSameDayInWeek(day, first);
    case RepeatType.Monthly:
      return isSameDayInMonth(day, first);
    case RepeatType.Yearly:
      return isSameDayInYear(day, first);
    case RepeatType.Workday:
      return isWeekday(day);
    case RepeatType.Ebbinghaus:
      return checkMemoryCurveDay(day, first);
    case RepeatType.Custom:
      return fallsOnCustom(day, first, info);
    default:
      return false;
  }
}

function fallsOnCustom(day: Date, first: Date, info: RepeatInfo): boolean {
  const interval = info.interval || 1;
  switch (info.customType) {
    case 'DAY':
      return (dayNumber(day) - dayNumber(first)) % interval === 0;
    case 'WEEK':
      return (
        Boolean(info.weekInfo?.includes(day.getDay())) &&
        differenceInCalendarWeeksLocal(day, first, info.weekStart) % interval === 0
      );
    case 'MONTH':
      return (
        isListedDayOfMonth(day, info.monthInfo ?? []) &&
        differenceInCalendarMonths(day, first) % interval === 0
      );
    default:
      return false;
  }
}
