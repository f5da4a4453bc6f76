/*
 * Checks the countdown to an anniversary by both calendars. The solar cases are a table of single
 * days, mostly around short months and leap years. The lunar cases compare `daysUntilDateLunar`
 * with a plain search: `days` lists consecutive dates with their lunar year, month and day, and
 * the search walks on from each day until `fallsOn` accepts one. That table is built once and
 * shared by the lunar cases.
 */
import { Solar } from 'lunar-typescript';
import { expect, test } from 'vitest';
import { dateFromDateOnly, formatDateToYMD, moveDays } from '#core/dates/day.ts';
import { anniversarySort, AnniversaryRepeat, daysUntilDate, daysUntilDateLunar } from './daysUntilDate.ts';

const { none, weekly, monthly, yearly } = AnniversaryRepeat;

test.each([
  ['today', none, '2025-03-07', '2025-03-07', '2025-03-07', 0],
  ['yesterday', none, '2025-03-06', '2025-03-07', '2025-03-06', 1],
  ['still to come, whatever the repeat', monthly, '2025-06-01', '2025-03-07', '2025-06-01', 86],
  ['a Monday on a Monday', weekly, '2025-01-06', '2025-03-10', '2025-03-10', 0],
  ['a Monday on a Tuesday', weekly, '2025-01-06', '2025-03-11', '2025-03-17', 6],
  ['a 31st in February', monthly, '2025-01-31', '2025-02-10', '2025-02-28', 18],
  ['a 31st after February', monthly, '2025-01-31', '2025-03-01', '2025-03-31', 30],
  ['a 30th on the 31st', monthly, '2025-04-30', '2025-05-31', '2025-06-30', 30],
  ['29 February in a common year', yearly, '2024-02-29', '2025-02-01', '2025-02-28', 27],
  ['29 February in a leap year', yearly, '2024-02-29', '2028-02-01', '2028-02-29', 28],
  ['28 February on 29 February', yearly, '2023-02-28', '2024-02-29', '2025-02-28', 365],
])('by the solar calendar: %s', (_case, repeat, stored, today, target, diffDay) => {
  // The stored clock time is later than today's on purpose. From 23:30 on the 6th to 08:00 on the
  // 7th is only 8.5 hours, yet it must count as 1 day.
  const date = new Date(`${stored}T23:30:00`);
  const { targetDate, ...count } = daysUntilDate({ date, repeat }, new Date(`${today}T08:00:00`));
  // Dates written as year, month and day sort as text in the order of time, so `stored < today`
  // needs no parsing. Only an anniversary without a repeat can be over.
  expect([formatDateToYMD(targetDate), count]).toEqual([
    target,
    { diffDay, isGone: repeat === none && stored < today },
  ]);
});

test('what is still to come stands before what is over, each by its distance from today', () => {
  const [gone3, left10, left2, gone1] = [
    { isGone: true, diffDay: 3 },
    { isGone: false, diffDay: 10 },
    { isGone: false, diffDay: 2 },
    { isGone: true, diffDay: 1 },
  ] as const;
  // A distance alone would put `gone1` first; `isGone` has to be compared before `diffDay`.
  expect([gone3, left10, left2, gone1].toSorted(anniversarySort)).toEqual([left2, left10, gone1, gone3]);
});

/** Every day from 2020 on, as the lunar calendar tells it by itself. */
const FIRST = dateFromDateOnly('2020-01-01');
const YEARS = 50;
/**
 * 52 × 366 = 19032 days, which reaches past the end of 2071. The search starts from days up to the
 * end of 2069, so it has about two years left to find the next yearly day.
 */
const days = Array.from({ length: (YEARS + 2) * 366 }, (_, index) => {
  const date = moveDays(FIRST, index);
  const lunar = Solar.fromYmd(date.getFullYear(), date.getMonth() + 1, date.getDate()).getLunar();
  // `getMonth` gives a leap month as a negative number: the leap fourth month is -4, the usual one
  // 4.
  return { date, year: lunar.getYear(), month: lunar.getMonth(), day: lunar.getDay() };
});
/**
 * Tells whether a lunar year has a certain leap month: "2020 -4" is in it, "2021 -4" is not.
 */
const months = new Set(days.map(({ year, month }) => `${year} ${month}`));

test.each([
  ['a usual day', '1998-03-05'],
  ['the eve of the new year', '1996-02-18'],
  ['the first day of a year', '1999-02-16'],
  ['a 30th', '2001-12-14'],
  ['a 30th of the twelfth month', '2000-02-04'],
  ['a day of a leap fourth month', '2001-06-10'],
  ['the 30th of a leap third month', '1993-05-20'],
  ['a leap eleventh month, which comes once in 50 years', '1984-12-25'],
])('on every day of 50 years, %s is where a search day by day finds it', (_case, stored) => {
  const date = dateFromDateOnly(stored);
  const born = Solar.fromYmd(date.getFullYear(), date.getMonth() + 1, date.getDate()).getLunar();
  // A second, slower statement of the rule, kept apart from the code under test. A 30th falls on
  // the 29th in a month of 29 days, recognised by the next day being a 1st. For a yearly repeat,
  // one from the leap fourth month falls in month -4 in 2020, and in month 4 in 2021, which has no
  // such leap month. A monthly repeat accepts leap months too.
  const fallsOn = (index: number, repeat: number): boolean => {
    const { year, month, day } = days[index]!;
    const isLast = days[index + 1]!.day === 1;
    if (day !== born.getDay() && !(isLast && day < born.getDay())) return false;
    const ownMonth = born.getMonth();
    return (
      repeat === monthly || month === (months.has(`${year} ${ownMonth}`) ? ownMonth : Math.abs(ownMonth))
    );
  };
  for (const repeat of [monthly, yearly]) {
    // Failing days are collected and compared at the end, so a failure lists them all instead of
    // stopping at the first.
    const wrong: string[] = [];
    for (let today = 0; days[today]!.date.getFullYear() < FIRST.getFullYear() + YEARS; today++) {
      let next = today;
      // Starts with today itself, so an anniversary that falls on today gives a distance of 0.
      while (!fallsOn(next, repeat)) next++;
      const { targetDate, diffDay } = daysUntilDateLunar({ date, repeat }, days[today]!.date);
      // The times are compared to the millisecond: the target must be the same instant as the
      // entry in `days`, not just some hour of that day.
      if (diffDay !== next - today || targetDate.getTime() !== days[next]!.date.getTime())
        wrong.push(formatDateToYMD(days[today]!.date));
    }
    expect(wrong).toEqual([]);
  }
});
