// When does a repeating task come next? The step proposes days that the rule may fall on, the hit test decides.
import { addMonths } from 'date-fns/addMonths';
import { differenceInCalendarMonths } from 'date-fns/differenceInCalendarMonths';
import { getDaysInMonth } from 'date-fns/getDaysInMonth';
import { startOfMonth } from 'date-fns/startOfMonth';
import { isWeekday, MEMORY_CURVE_DAYS } from './compareDays.ts';
import { hitTest, RepeatHitType } from './dateInRecurring.ts';
import { combineDate, type DateInput, dayNumber, getTomorrow, moveDays } from '#core/dates/day.ts';
import { type RepeatInfo, RepeatType } from './repeatInfo.ts';
import { getStableTaskDate } from '#core/dates/taskDay.ts';
import {
  differenceInCalendarWeeksLocal,
  sortWeekDayWithLocal,
  startOfWeekWithLocal,
} from '#core/dates/week.ts';

/** Ends the search for a rule whose stored numbers name no day that exists. */
const MAX_CANDIDATES = 400;

/** The next occurrence strictly after `after`; null when the series has none. */
export function getTaskNextDate(
  taskTime: DateInput,
  after: Date,
  info: RepeatInfo,
  endDate?: DateInput | null,
  taskDateOnly?: string | null,
  endDateOnly?: string | null,
): Date | null {
  const first = getStableTaskDate(taskTime, taskDateOnly);
  const hitOn = hitTest(taskTime, info, endDate, taskDateOnly, endDateOnly);
  let passed = after;
  for (let tried = 0; tried < MAX_CANDIDATES; tried++) {
    const candidate = getNextDay(first, passed, info);
    if (candidate === null || candidate <= passed) return null;
    const hit = hitOn(candidate);
    if (hit === RepeatHitType.isHit) return candidate;
    if (hit !== RepeatHitType.noHit) return null;
    passed = candidate;
  }
  return null;
}

/** The next day that the rule may fall on, at the clock time of the series; null when it never will again. */
function getNextDay(taskDate: Date, after: Date, info: RepeatInfo): Date | null {
  if (taskDate > after) return new Date(taskDate);
  // Whole days from here on, those of the series' own zone. The day of `after` itself is still to come
  // when the clock time of the series lies later on it.
  const shift = info._dayShift ?? 0;
  const isStillToCome = combineDate(after, taskDate) > after;
  const first = moveDays(taskDate, -shift);
  const passed = moveDays(after, -shift - (isStillToCome ? 1 : 0));
  const next = nextRuleDay(first, passed, info);
  return next && combineDate(moveDays(next, shift), taskDate);
}

function nextRuleDay(first: Date, passed: Date, info: RepeatInfo): Date | null {
  switch (info.repeat) {
    case RepeatType.Daily:
      return getTomorrow(passed);
    case RepeatType.Weekly:
      return nextInDays(first, passed, 7);
    case RepeatType.Monthly:
      return nextInMonths(first, passed, 1);
    case RepeatType.Yearly:
      return nextInMonths(first, passed, 12);
    case RepeatType.Workday:
      return nextWorkday(passed);
    case RepeatType.Ebbinghaus:
      return nextReviewDay(first, passed);
    case RepeatType.Custom:
      return nextCustomDay(first, passed, info);
    default:
      return null;
  }
}

function nextCustomDay(first: Date, passed: Date, info: RepeatInfo): Date | null {
  const interval = info.interval || 1;
  switch (info.customType) {
    case 'DAY':
      return nextInDays(first, passed, interval);
    case 'WEEK':
      return getNextDayWithWeekInterval(first, passed, interval, info);
    case 'MONTH':
      return getNextDayWithMonthInterval(first, passed, interval, info.monthInfo ?? []);
    default:
      return null;
  }
}

function nextInDays(first: Date, passed: Date, interval: number): Date {
  const days = dayNumber(passed) - dayNumber(first);
  return moveDays(passed, interval - (days % interval));
}

/** Counted from the first day each time: 31 January, 28 February, 31 March. */
function nextInMonths(first: Date, passed: Date, interval: number): Date {
  const months = differenceInCalendarMonths(passed, first);
  const step = months - (months % interval);
  const candidate = addMonths(first, step);
  return dayNumber(candidate) > dayNumber(passed) ? candidate : addMonths(first, step + interval);
}

function nextWorkday(passed: Date): Date {
  let day = getTomorrow(passed);
  while (!isWeekday(day)) day = getTomorrow(day);
  return day;
}

function nextReviewDay(first: Date, passed: Date): Date | null {
  const daysPassed = dayNumber(passed) - dayNumber(first);
  const next = MEMORY_CURVE_DAYS.find((days) => days > daysPassed);
  return next === undefined ? null : moveDays(first, next);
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
