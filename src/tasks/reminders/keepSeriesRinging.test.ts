/*
 * Lets time pass over series that nobody touches and checks which occurrences get stored, when
 * they ring and which are taken back. The first tests call `keepSeriesRinging` on one database.
 * The last one splits that database in two, changes the series on one side, stores days on the
 * other and merges both before `takeBackUnfounded` judges the noted days.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { RepeatType } from '#core/dates/repeat/repeatInfo.ts';
import { SharedCommon } from '#core/shared/SharedCommon.ts';
import { device } from '#platform/device/device.ts';
import { createMemoryDevice } from '#platform/device/memory/memoryDevice.ts';
import { DeleteScope } from '#tasks/service/deleteTask.ts';
import type { TaskRef } from '#tasks/TaskRef.ts';
import { TaskService } from '#tasks/TaskService.ts';
import { merged } from '#tasks/testing/merged.ts';
import { setUpTasks } from '#tasks/testing/setUpTasks.ts';
import { addSeries, scheduleOf, shownOn, storedTasks } from '#tasks/testing/taskFixtures.ts';
import { keepSeriesRinging, keepSeriesRingingAlone, takeBackUnfounded } from './keepSeriesRinging.ts';

const DAILY = { repeat: RepeatType.Daily };
const ON_TIME = { type: 1, data: 0 };
const engine = setUpTasks('2025-03-07 08:00');
beforeEach(() => device.fill(createMemoryDevice()));

// Both series ring on the 20th, 21st and 22nd. With five days before, the search starts after the
// 24th instead of the 19th, so the 25th to 27th are stored.
test.each([
  ['2025-03-07 09:00', { type: 1, data: 10 }, '08:50', [20, 21, 22]],
  ['2025-03-07', { type: 2, data: 5, time: '20:00' }, '20:00', [25, 26, 27]],
])(
  'a series from %s with the reminder %j rings on, though nobody ticks anything off',
  (when, reminderConfig, clock, days) => {
    addSeries(when, DAILY, { reminderConfig });
    // Has no reminder, so nothing may be stored for it: the list below would show its 21:00.
    addSeries('2025-03-07 21:00', DAILY);
    const storedAtFirst = storedTasks().length;
    vi.setSystemTime(new Date(2025, 2, 20, 8));
    keepSeriesRinging(engine.realm);
    // The second run must find the days of the first and add none.
    keepSeriesRinging(engine.realm);
    expect(storedTasks().slice(storedAtFirst)).toEqual(days.map((day) => when.replace('07', String(day))));
    expect([...engine.scheduled.values()].slice(-3)).toEqual(
      [20, 21, 22].map((day) => new Date(`2025-03-${day}T${clock}`)),
    );
  },
);

test('a series that is unreadable leaves the others ringing', () => {
  const { master } = addSeries('2025-03-07 10:00', DAILY, { reminderConfig: ON_TIME });
  addSeries('2025-03-07 09:00', DAILY, { reminderConfig: ON_TIME });
  // The error arises while the rule is read, inside the `try` of its own turn, so the next rule
  // still gets its days.
  Object.defineProperty(master, 'reminderConfig', {
    get: () => {
      throw new Error('unreadable');
    },
  });
  const warn = vi.spyOn(console, 'warn').mockReturnValue();
  vi.setSystemTime(new Date(2025, 2, 20, 8));
  keepSeriesRinging(engine.realm);
  expect(storedTasks()).toEqual(expect.arrayContaining(['2025-03-20 09:00', '2025-03-22 09:00']));
  expect(warn).toHaveBeenCalledOnce();
  warn.mockRestore();
});

const DAYS = ['2025-03-12', '2025-03-13', '2025-03-14', '2025-03-15', '2025-03-16'];
/**
 * One text for each day: the hours of its tasks, "-" for none. A day left with both an old and a
 * new task would read "9+10".
 */
const shown = () =>
  shownOn(DAYS).map((tasks) => tasks.map(({ time }) => new Date(time!).getHours()).join('+') || '-');

type Change = (day: TaskRef, master: TaskRef) => unknown;

test.each<[string, Change, string]>([
  ['changes nothing', () => {}, '9 9 9 9 9'],
  ['deletes the 14th', (day) => TaskService.delete(day), '9 9 - 9 9'],
  ['ends it before the 14th', (day) => TaskService.delete(day, DeleteScope.ThisAndFollowing), '9 9 - - -'],
  ['deletes it', (day) => TaskService.delete(day, DeleteScope.All), '- - - - -'],
  [
    'builds it anew at 10:00',
    (day) => TaskService.setSchedule(day, scheduleOf('2025-03-12 10:00', DAILY)),
    '10 10 10 10 10',
  ],
  [
    'lets it begin on the 14th',
    (_, master) => TaskService.setSchedule(master, scheduleOf('2025-03-14 09:00', DAILY)),
    '- - 9 9 9',
  ],
])('a device without a network stores days of a series while another one %s', async (_, change, expected) => {
  const { rule, master } = addSeries('2025-03-07 09:00', DAILY, { reminderConfig: ON_TIME });
  const there = engine.realm;
  // Copied before the change, so this side stores its days without knowing of it.
  const here = await merged(there);
  change({ recurringTaskId: rule._id, date: '2025-03-14' }, { id: master._id });
  SharedCommon.updateRealm(here);
  for (const day of [12, 13, 14]) {
    vi.setSystemTime(new Date(2025, 2, day, 8));
    await keepSeriesRingingAlone(here, 'me');
  }
  // Still the old series on all five days, whatever the other side did.
  expect(shown()).toEqual(['9', '9', '9', '9', '9']);
  const both = await merged(there, here);
  SharedCommon.updateRealm(both);
  // Needs the same user id as the storing above, because the note with the new ids is kept under
  // it.
  await takeBackUnfounded(both, 'me');
  expect(shown().join(' ')).toBe(expected);
});
