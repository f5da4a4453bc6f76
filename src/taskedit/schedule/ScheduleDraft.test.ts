/*
 * Tests the draft in two ways. Fixed dates show how one choice alters another and which weeks a
 * series counts by. Then generated rules go through a draft into `TaskService`, and the days that
 * `fallsOn` marks are compared with the days on which the stored tasks are shown, for each start
 * of the week and in several time zones.
 */
import { afterEach, expect, test } from 'vitest';
import { endOfDay, formatDateToYMD, moveDays } from '#core/dates/day.ts';
import { REPEAT_DATAS, type RepeatInfo, RepeatType } from '#core/dates/repeat/repeatInfo.ts';
import { WEEK_START_OPTIONS, weekStartStore } from '#core/dates/weekStartStore.ts';
import { describeInZones } from '#core/dates/zones/describeInZones.ts';
import { newObjectId } from '#platform/objectdb/objectId.ts';
import { TaskService } from '#tasks/TaskService.ts';
import { setUpTasks } from '#tasks/testing/setUpTasks.ts';
import { shownOn } from '#tasks/testing/taskFixtures.ts';
import { ScheduleDraft } from './ScheduleDraft.ts';

const NO_REPEAT = { repeat: RepeatType.None };

test('one choice changes another', () => {
  const day = new Date(2025, 2, 7, 15, 20);
  const weekly = { repeat: RepeatType.Weekly };
  const draft = new ScheduleDraft({ time: day, isWhole: true, repeatInfo: weekly, endDate: day });
  // The end lies on the same day as the pick, and days are compared rather than clock times, so it
  // stays. The time moves to the end of the day because the schedule is a whole day.
  draft.pickDay(new Date(2025, 2, 7, 1));
  expect(draft.chosen).toMatchObject({ time: endOfDay(day), endDate: day });
  // A repeat can't end before it begins.
  draft.pickDay(new Date(2025, 2, 8));
  // The end on 7 March now lies before the first day and is dropped.
  expect(draft.chosen).toMatchObject({ time: endOfDay(new Date(2025, 2, 8)), endDate: null });

  const onTime = { type: 1, data: 0, title: '准时' };
  // Picking a clock time ends the whole day and sets the reminder to the moment itself.
  draft.pickClock(new Date(2025, 2, 8, 9, 30));
  draft.pickDay(new Date(2025, 2, 9, 9, 30));
  expect(draft.chosen).toMatchObject({
    time: new Date(2025, 2, 9, 9, 30),
    isWhole: false,
    reminderConfig: onTime,
  });
  draft.pickEnd(new Date(2025, 2, 20));
  // Taking the repeat away leaves the end date in the draft, as the result below shows.
  draft.pickRepeat(NO_REPEAT);
  draft.clearClock();
  expect(draft.chosen).toEqual({
    time: endOfDay(new Date(2025, 2, 9)),
    isWhole: true,
    reminderConfig: {},
    repeatInfo: NO_REPEAT,
    endDate: endOfDay(new Date(2025, 2, 20)),
  });
});

test('a series goes on with the weeks that it was made with, until its repeat changes', () => {
  // Tuesday and Sunday of every second week. Sunday is the day whose week depends on where weeks
  // start.
  const everySecondWeek = { repeat: RepeatType.Custom, customType: 'WEEK', interval: 2, weekInfo: [2, 0] };
  const draft = new ScheduleDraft({
    time: new Date(2025, 2, 11),
    isWhole: true,
    repeatInfo: { ...everySecondWeek, weekStart: 0 },
  });
  const inMarch = Array.from({ length: 31 }, (_, place) => place + 1);
  const marked = () => inMarch.filter((day) => draft.fallsOn(new Date(2025, 2, day)));
  // With weeks from Sunday, 11 March is in the week of the 9th, whose Sunday is before the start.
  // The next week that counts is that of the 23rd, with the 23rd and the 25th.
  expect(marked()).toEqual([11, 23, 25]);
  // The rule without `weekStart` counts as the same, so the draft keeps the one it has, with its
  // Sunday start.
  draft.pickRepeat(everySecondWeek);
  expect(marked()).toEqual([11, 23, 25]);
  // Other days make it another rule, which replaces the old one together with its `weekStart`.
  // Going back then counts weeks from Monday: 10 to 16 March holds the 11th and 16th, 24 to 30
  // March the 25th and 30th.
  draft.pickRepeat({ ...everySecondWeek, weekInfo: [2] });
  draft.pickRepeat(everySecondWeek);
  expect(marked()).toEqual([11, 16, 25, 30]);
});

/** The same numbers in every run. */
function randomNumbers(seed: number): (limit: number) => number {
  let state = seed;
  // Gives a whole number from 0 to `limit` - 1. Each call moves the state on, so adding or
  // reordering calls changes every case after them.
  return (limit) => {
    state = (state * 1_103_515_245 + 12_345) % 2_147_483_648;
    return Math.floor((state / 2_147_483_648) * limit);
  };
}

const FIRST = [2025, 0, 20] as const;
const CUSTOM_RULES = 200;

describeInZones(() => {
  setUpTasks('2025-01-10 08:00');

  // The week start is shared state, so it is put back before the next test.
  afterEach(() => weekStartStore.initialize());

  test.each(WEEK_START_OPTIONS)(
    'the marked days are those that get the task, weeks from $label',
    ({ value }) => {
      weekStartStore.initialize({ weekStartDay: value });
      // Each week start gets a seed of its own and so another set of rules.
      const random = randomNumbers(value + 1);
      // One to four numbers with both bounds included; the same number can come twice.
      const someOf = (from: number, to: number) =>
        Array.from({ length: 1 + random(4) }, () => from + random(to - from + 1));
      // About half of the intervals are at most 4, so that many rules recur several times within
      // the days tested. Both day lists are filled whatever the unit is.
      const customRule = (): RepeatInfo => ({
        repeat: RepeatType.Custom,
        interval: 1 + random(random(2) ? 4 : 40),
        customType: ['DAY', 'WEEK', 'MONTH'][random(3)]!,
        weekInfo: someOf(0, 6),
        monthInfo: someOf(1, 31),
      });
      const rules = [
        ...REPEAT_DATAS.map((repeat) => ({ repeat })),
        ...Array.from({ length: CUSTOM_RULES }, customRule),
      ];
      // From 20 January to 18 June 2025, all after the date that the tests are set up with.
      const days = Array.from({ length: 150 }, (_, after) => moveDays(new Date(...FIRST), after));

      // The index of a rule becomes the title of its task, which is how the tasks found below are
      // traced back to their rules.
      const expected = rules.map((repeatInfo, title) => {
        // The first day is among the first 60 and the end at most 89 days later, so an end always
        // lies within the 150 days.
        const first = days[random(60)]!;
        const time = new Date(first.getFullYear(), first.getMonth(), first.getDate(), random(24), random(60));
        const draft = new ScheduleDraft({ time, isWhole: random(2) === 0, repeatInfo });
        // The constructor takes the time as it is; this call moves that of a whole day to the end
        // of the day.
        draft.pickDay(time);
        if (random(2)) draft.pickEnd(moveDays(first, random(90)));
        const { repeatInfo: rule, endDate, ...task } = draft.chosen;
        const stored = TaskService.create({
          task: { _id: newObjectId(), title: String(title), level: 0, repeat: rule.repeat, ...task },
          repeatInfo: rule,
          endDate,
        });
        // A refused task would otherwise show up only as missing days in the last comparison.
        expect(stored.ok).toBe(true);
        // The task itself stands on its day, whether its repeat falls on that or not.
        return days
          .filter((day) => draft.fallsOn(day) || day.getTime() === first.getTime())
          .map(formatDateToYMD);
      });

      const found = rules.map((): string[] => []);
      const dayTexts = days.map(formatDateToYMD);
      // Goes day by day, so each list fills in date order, the order of the expected ones.
      for (const [index, tasks] of shownOn(dayTexts).entries())
        for (const { title } of tasks) found[Number(title)]!.push(dayTexts[index]!);
      expect(found).toEqual(expected);
    },
  );
});
