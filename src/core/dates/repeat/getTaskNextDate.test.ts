/*
 * Checks the search for the next date of a series against the test of a single day. Fixed examples
 * come first: what getTaskNextDate finds, then which days hitTest accepts. After that, seeded
 * random series go through both, and the search must give the same instant as a walk from day to
 * day. The week start set by applyLocale outlives a test, so it is put back to Monday each time.
 */
import { format } from 'date-fns/format';
import { afterEach, describe, expect, test } from 'vitest';
import { hitTest, RepeatHitType } from './hitTest.ts';
import { combineDate, endOfDay, formatDateToYMD, moveDays, toDate } from '#core/dates/day.ts';
import { describeInZones } from '#core/dates/zones/describeInZones.ts';
import { getTaskNextDate } from './getTaskNextDate.ts';
import { type RepeatInfo, RepeatType } from './repeatInfo.ts';
import { applyLocale, type WeekStartDay } from '#core/dates/week.ts';

afterEach(() => applyLocale(1));

const custom = (customType: string, rest: Partial<RepeatInfo>): RepeatInfo => ({
  repeat: RepeatType.Custom,
  customType,
  ...rest,
});

/** The days from the first one on which a rule falls on, as "MM-DD". */
function hits(firstDay: string, days: number, info: RepeatInfo): string[] {
  const first = toDate(firstDay);
  // No end is given, so only the number of days walked limits the list.
  const hitOn = hitTest(first, info, null, firstDay);
  return Array.from({ length: days }, (_, day) => moveDays(first, day))
    .filter((day) => hitOn(day) === RepeatHitType.isHit)
    .map((day) => format(day, 'MM-dd'));
}

describeInZones(() => {
  // Each row has the first instant, the day to search after, the rule and the next instant.
  // Occurrences are counted from the first day, not from the last hit: a series from 31 January
  // goes to 28 February and then back to 31 March. An interval of 0 counts as 1, and listed month
  // days may come unsorted.
  test.each<[string, string, RepeatInfo, string]>([
    ['2025-03-01T08:00', '2025-03-03', { repeat: RepeatType.Daily }, '2025-03-04 08:00'],
    ['2025-03-10T09:00', '2025-03-10', { repeat: RepeatType.Weekly }, '2025-03-17 09:00'],
    ['2025-01-31T10:00', '2025-01-31', { repeat: RepeatType.Monthly }, '2025-02-28 10:00'],
    ['2025-01-31T10:00', '2025-02-28', { repeat: RepeatType.Monthly }, '2025-03-31 10:00'],
    // In Santiago the first day begins at 01:00.
    ['2024-09-08T10:00', '2024-10-08', { repeat: RepeatType.Monthly }, '2024-11-08 10:00'],
    ['2024-02-29T10:00', '2024-02-29', { repeat: RepeatType.Yearly }, '2025-02-28 10:00'],
    ['2024-02-29T10:00', '2027-02-28', { repeat: RepeatType.Yearly }, '2028-02-29 10:00'],
    ['2025-03-14T18:00', '2025-03-14', { repeat: RepeatType.Workday }, '2025-03-17 18:00'],
    ['2025-03-01T08:00', '2025-03-08', { repeat: RepeatType.Ebbinghaus }, '2025-03-16 08:00'],
    ['2025-03-01T08:00', '2025-03-04', custom('DAY', { interval: 3 }), '2025-03-07 08:00'],
    ['2025-03-10T08:00', '2025-03-01', custom('WEEK', { weekInfo: [3] }), '2025-03-12 08:00'],
    ['2025-03-10T08:00', '2025-03-12', custom('WEEK', { weekInfo: [3], interval: 0 }), '2025-03-19 08:00'],
    [
      '2025-01-15T08:00',
      '2025-01-31',
      custom('MONTH', { monthInfo: [15, 1], interval: 2 }),
      '2025-03-01 08:00',
    ],
  ])('a series from %s goes on after %s', (first, after, info, next) => {
    // The search starts at the end of the day, so an occurrence on that day itself has passed.
    const found = getTaskNextDate(toDate(first), endOfDay(after), info);
    expect(found && format(found, 'yyyy-MM-dd HH:mm')).toBe(next);
  });

  // The last day belongs to the series: after the 30th there is still the 31st, after the 31st
  // nothing. The first day comes from the day text, and a whole-day result lies at the last
  // millisecond of its day.
  test.each([
    ['2025-03-30', '2025-03-31'],
    ['2025-03-31', null],
  ])('a whole-day series up to 31 March goes on after %s at the end of %s', (after, next) => {
    const end = '2025-03-31';
    const found = getTaskNextDate('', endOfDay(after), { repeat: RepeatType.Daily }, null, '2025-03-01', end);
    expect(found).toEqual(next && endOfDay(next));
  });

  // Sunday 9 March ends the first week when weeks start on Monday, so it is a hit; when they start
  // on Sunday it opens the skipped week, and the 16th is hit instead. With 30 and 31 listed,
  // February has a single hit on its last day, and 30 January is missing because it lies before
  // the first day.
  test.each<[string, string, number, WeekStartDay, RepeatInfo, string[]]>([
    [
      'fortnights',
      '2025-03-03',
      21,
      1,
      custom('WEEK', { interval: 2, weekInfo: [1, 3, 6, 0] }),
      ['03-03', '03-05', '03-08', '03-09', '03-17', '03-19', '03-22', '03-23'],
    ],
    [
      'fortnights from Sunday',
      '2025-03-03',
      15,
      0,
      custom('WEEK', { interval: 2, weekInfo: [1, 3, 6, 0] }),
      ['03-03', '03-05', '03-08', '03-16', '03-17'],
    ],
    [
      'the 31st',
      '2025-01-31',
      90,
      1,
      custom('MONTH', { monthInfo: [30, 31] }),
      ['01-31', '02-28', '03-30', '03-31', '04-30'],
    ],
    [
      'every second month',
      '2025-01-15',
      60,
      1,
      custom('MONTH', { interval: 2, monthInfo: [1, 15] }),
      ['01-15', '03-01', '03-15'],
    ],
    [
      'the memory curve',
      '2025-03-01',
      60,
      1,
      { repeat: RepeatType.Ebbinghaus },
      ['03-01', '03-02', '03-03', '03-05', '03-08', '03-16', '03-31'],
    ],
    ['no weekday', '2025-03-01', 30, 1, custom('WEEK', { weekInfo: [] }), []],
    ['an unknown code', '2025-03-01', 30, 1, { repeat: 7 }, []],
  ])('%s from %s', (_name, first, days, weekStart, info, expected) => {
    // These rules carry no week start of their own, so the one set here decides.
    applyLocale(weekStart);
    expect(hits(first, days, info)).toEqual(expected);
  });
});

/** Numbers from 0 to below `limit`, the same ones in every run. */
function seededRandom(seed: number): (limit: number) => number {
  let state = seed;
  return (limit) => {
    // Math.imul keeps the low 32 bits, which a plain product could lose to rounding; the shift
    // makes the state unsigned, so no negative number comes out.
    state = (Math.imul(state, 1_664_525) + 1_013_904_223) >>> 0;
    return Math.floor((state / 2 ** 32) * limit);
  };
}

describe('the search finds what walking day by day finds', () => {
  // Numbers are repeat kinds and strings are custom types; the typeof test below tells them apart.
  const codes = [...Object.values(RepeatType), 'DAY', 'WEEK', 'MONTH'];
  const clocks = ['00:00', '02:30', '09:00', '23:59'];

  describeInZones(() => {
    test.each<WeekStartDay>([1, 0, 6])('with weeks from day %i', (weekStart) => {
      applyLocale(weekStart);
      const random = seededRandom(weekStart + 1);
      // One to four numbers with both bounds included, unsorted and possibly repeated, so the
      // search has to cope with such lists.
      const some = (from: number, to: number) =>
        Array.from({ length: 1 + random(4) }, () => from + random(to - from + 1));
      for (let run = 0; run < 150; run++) {
        const code = codes[random(codes.length)]!;
        // The interval runs from 0 to 13. Both day lists are filled for every kind, and a day
        // shift of -1, 0 or 1 moves the rule's days against the local ones.
        const info: RepeatInfo = {
          ...(typeof code === 'number' ? { repeat: code } : custom(code, { interval: random(14) })),
          weekInfo: some(0, 6),
          monthInfo: some(1, 31),
          // That of whoever made the series, or nobody's yet.
          weekStart: [0, 1, 6, undefined][random(4)],
          _dayShift: random(3) - 1,
        };
        const firstDay = formatDateToYMD(new Date(2024, 0, 1 + random(500)));
        const time = toDate(`${firstDay}T${clocks[random(4)]}`);
        const dateOnly = random(3) === 0 ? firstDay : null;
        // A whole-day series takes its clock time from the end of the day, any other from its own
        // time.
        const first = dateOnly ? endOfDay(firstDay) : time;
        const endDateOnly = random(3) === 0 ? formatDateToYMD(moveDays(first, random(300))) : null;
        // Searches start from 20 days before the first day to 679 after it, at a random moment of
        // the day, so that day's own occurrence may be past or still to come.
        const after = new Date(moveDays(first, random(700) - 20).getTime() + random(86_400_000));

        const found = getTaskNextDate(time, after, info, null, dateOnly, endDateOnly);

        const hitOn = hitTest(time, info, null, dateOnly, endDateOnly);
        // The walk begins on the day of `after` itself, whose occurrence may still lie ahead, and
        // gives each day the clock time of the first. The longest interval drawn is 13 months, so
        // 900 days reach beyond any gap.
        const walked = Array.from({ length: 900 }, (_, day) => combineDate(moveDays(after, day), first)).find(
          (day) => day > after && hitOn(day) === RepeatHitType.isHit,
        );
        // The message holds the drawn series, so a failing run can be repeated by hand.
        expect(found, JSON.stringify({ info, first, after, endDateOnly })).toEqual(walked ?? null);
      }
    });
  });
});
