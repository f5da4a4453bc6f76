// How many days are left until an anniversary, or have passed since: by the solar or the lunar calendar, once or again and again.
import { addMonths } from 'date-fns/addMonths';
import { addYears } from 'date-fns/addYears';
import { differenceInCalendarMonths } from 'date-fns/differenceInCalendarMonths';
import { LunarYear } from 'lunar-typescript';
import { type DateInput, dayNumber, moveDays, startOfDay } from '#core/dates/day.ts';

/** Other numbers than those of a task's `RepeatType`. */
export const AnniversaryRepeat = { none: 0, weekly: 1, monthly: 2, yearly: 3 } as const;

interface CountedDay {
  /** Only its local day counts. */
  date: DateInput;
  /** Missing: none. */
  repeat?: number | null;
}

export interface AnniversaryCountdown {
  /** The day is over and doesn't come again. */
  isGone: boolean;
  /** Days left, or passed when it is gone. */
  diffDay: number;
  /** The day to show: the next one when it comes again. */
  targetDate: Date;
}

type MaybeCounted<Counted extends CountedDay = CountedDay> = Counted | null | undefined;

export const daysUntilDate = (
  anniversary: MaybeCounted<CountedDay & { isLunar?: boolean | null }>,
  now?: Date,
): AnniversaryCountdown =>
  anniversary?.isLunar ? daysUntilDateLunar(anniversary, now) : daysUntilDateSolar(anniversary, now);

const daysUntilDateSolar = (counted: MaybeCounted, now?: Date): AnniversaryCountdown =>
  countDays(counted, nextSolarDay, now);

export const daysUntilDateLunar = (counted: MaybeCounted, now?: Date): AnniversaryCountdown =>
  countDays(counted, nextLunarDay, now);

/** Of a day before today, when it comes next. Nothing when it doesn't, or when no calendar reaches that far. */
type FindNextDay = (stored: Date, today: Date, repeat: number) => Date | undefined;

function countDays(counted: MaybeCounted, findNextDay: FindNextDay, now = new Date()): AnniversaryCountdown {
  if (!counted) return { isGone: false, diffDay: 0, targetDate: now };
  const today = startOfDay(now);
  const stored = startOfDay(counted.date);
  const repeat = counted.repeat ?? AnniversaryRepeat.none;
  const isPast = stored < today;
  const targetDate = (isPast && findNextDay(stored, today, repeat)) || stored;
  return {
    isGone: isPast && repeat === AnniversaryRepeat.none,
    diffDay: Math.abs(dayNumber(targetDate) - dayNumber(today)),
    targetDate,
  };
}

function nextSolarDay(stored: Date, today: Date, repeat: number): Date | undefined {
  const months = differenceInCalendarMonths(today, stored);
  const years = today.getFullYear() - stored.getFullYear();
  // Always from the stored day: a 31st comes back to the 31st after shorter months.
  const candidates = {
    [AnniversaryRepeat.weekly]: () => [nextWeekDay(stored, today)],
    [AnniversaryRepeat.monthly]: () => [addMonths(stored, months), addMonths(stored, months + 1)],
    [AnniversaryRepeat.yearly]: () => [addYears(stored, years), addYears(stored, years + 1)],
  }[repeat];
  return candidates?.().find((day) => day >= today);
}

function nextWeekDay(stored: Date, today: Date): Date {
  const weeks = Math.ceil((dayNumber(today) - dayNumber(stored)) / 7);
  return moveDays(stored, 7 * weeks);
}

function nextLunarDay(stored: Date, today: Date, repeat: number): Date | undefined {
  if (repeat === AnniversaryRepeat.weekly) return nextWeekDay(stored, today);
  const born = toLunar(stored);
  if (repeat === AnniversaryRepeat.monthly) {
    const { months, index, day } = toLunar(today);
    return dayIn(months[day > born.day ? index + 1 : index], born.day);
  }
  if (repeat === AnniversaryRepeat.yearly)
    return lunarYearsAround(today)
      .map((year) => dayIn(monthIn(year, born.month), born.day))
      .find((day) => day && day >= today);
  return undefined;
}

interface LunarMonth {
  /** 1 to 12. A leap month has the negative number of the month before it. */
  month: number;
  length: number;
  /** As `dayNumber` counts. */
  firstDay: number;
}

/** Of noon on 1 January 1970. */
const JULIAN_DAY_OF_1970 = 2_440_588;
const known = new Map<number, readonly LunarMonth[]>();

/** Kept, because a year is worked out from the paths of sun and moon: that takes half a millisecond. */
function monthsOf(year: number): readonly LunarMonth[] {
  const months =
    known.get(year) ??
    LunarYear.fromYear(year)
      .getMonthsInYear()
      .map((month) => ({
        month: month.getMonth(),
        length: month.getDayCount(),
        firstDay: month.getFirstJulianDay() - JULIAN_DAY_OF_1970,
      }));
  known.set(year, months);
  return months;
}

/** In January the last one is still running, and the month after the one that December ends with may belong to the next. */
const lunarYearsAround = (date: Date): number[] => [-1, 0, 1].map((years) => date.getFullYear() + years);

/** The day as the lunar calendar names it, and where its month stands among those around it. */
function toLunar(date: Date) {
  const months = lunarYearsAround(date).flatMap(monthsOf);
  const index = months.findLastIndex(({ firstDay }) => firstDay <= dayNumber(date));
  const { month, firstDay } = months[index]!;
  return { months, index, month, day: dayNumber(date) - firstDay + 1 };
}

/** Most years lack a leap month: there the month before it stands in. */
function monthIn(year: number, month: number): LunarMonth | undefined {
  const months = monthsOf(year);
  return months.find((one) => one.month === month) ?? months.find((one) => one.month === -month);
}

/** The last day of a month that is shorter. */
const dayIn = (month: LunarMonth | undefined, day: number): Date | undefined =>
  month && moveDays(new Date(1970, 0, 1), month.firstDay + Math.min(day, month.length) - 1);

type Countdown = Pick<AnniversaryCountdown, 'isGone' | 'diffDay'>;

/** What is still to come stands first, the nearest day on top; then what is over, the latest on top. */
export const anniversarySort = (a: Countdown, b: Countdown): number =>
  Number(a.isGone) - Number(b.isGone) || a.diffDay - b.diffDay;

/** In the order of the list, each with its count. */
export const toSortAnniversary = <Entry extends CountedDay>(
  anniversaries: readonly Entry[],
): (Entry & Countdown)[] =>
  anniversaries
    .map((entry) => {
      const { isGone, diffDay } = daysUntilDate(entry);
      return { ...entry, isGone, diffDay };
    })
    .toSorted(anniversarySort);
