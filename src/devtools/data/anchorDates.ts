// Days on which repeating tasks are likely to go wrong: ends of months and years, and the 29th of February.
import { moveDays, startOfDay } from '#core/dates/day.ts';

const FEBRUARY = 1;
const MOST_MONTHS_BACK = 24;

/** Local midnights, all of them past or today, except the weekdays, which are always past. */
export function findAnchors(now: Date) {
  const today = startOfDay(now);
  const lastYear = today.getFullYear() - 1;
  const leapYear = latestYear(today, 29, isLeapYear);
  return {
    threeDaysAgo: moveDays(today, -3),
    monday: lastWeekday(today, 1),
    wednesday: lastWeekday(today, 3),
    saturday: lastWeekday(today, 6),
    sunday: lastWeekday(today, 0),
    firstOfMonth: latestDayOfMonth(today, 1),
    fifteenth: latestDayOfMonth(today, 15),
    thirtyFirst: latestDayOfMonth(today, 31),
    leapDay: new Date(leapYear, FEBRUARY, 29),
    dayBeforeLeapDay: new Date(leapYear, FEBRUARY, 28),
    commonFebruaryEnd: new Date(
      latestYear(today, 28, (year) => !isLeapYear(year)),
      FEBRUARY,
      28,
    ),
    lastYearStart: new Date(lastYear, 0, 1),
    lastYearEnd: new Date(lastYear, 11, 31),
  };
}
export type Anchors = ReturnType<typeof findAnchors>;
export type Anchor = keyof Anchors;

const lastWeekday = (today: Date, weekday: number): Date =>
  moveDays(today, -((today.getDay() - weekday + 7) % 7 || 7));

/** A month without that day is passed over. */
function latestDayOfMonth(today: Date, day: number): Date {
  const [year, month] = [today.getFullYear(), today.getMonth()];
  const candidates = Array.from({ length: MOST_MONTHS_BACK }, (_, back) => new Date(year, month - back, day));
  return candidates.find((date) => date.getDate() === day && date <= today)!;
}

const isLeapYear = (year: number): boolean => new Date(year, FEBRUARY, 29).getDate() === 29;

/** The latest year of the kind whose February has come to that day. */
function latestYear(today: Date, day: number, isWanted: (year: number) => boolean): number {
  let year = today.getFullYear();
  while (!isWanted(year) || new Date(year, FEBRUARY, day) > today) year -= 1;
  return year;
}
