import { expect, test, vi } from 'vitest';
import { RepeatType } from '#core/dates/repeat/repeatInfo.ts';
import { hashedId } from '#core/records/hashedId.ts';
import { type CheckItem, copyOfCheck, updateTaskDoc } from '#core/records/taskDocs.ts';
import { SharedCommon } from '#core/shared/SharedCommon.ts';
import { DeleteScope } from '#tasks/service/deleteTask.ts';
import { ringsAt } from '#tasks/reminders/reminderRules.ts';
import type { OccurrenceRef, TaskRef } from '#tasks/TaskRef.ts';
import { runWrite } from '#tasks/runWrite.ts';
import { TaskService } from '#tasks/TaskService.ts';
import { merged } from '#tasks/testing/merged.ts';
import { setUpTasks } from '#tasks/testing/setUpTasks.ts';
import { addSeries, addTask, scheduleOf, shownOn } from '#tasks/testing/taskFixtures.ts';
import { alignCopies } from './alignCopies.ts';
import {
  addDeleteDateToRecurringTaskDateRecord,
  addDeriveDateToRecurringTaskDateRecord,
  dateRecordsOf,
} from './dateRecords.ts';
import { RecurringService } from './RecurringService.ts';

const DAILY = { repeat: RepeatType.Daily };
const ON_TIME = { reminderConfig: { type: 1, data: 0 } };
const DAYS = ['12', '13', '14', '15', '16', '17'].map((day) => `2025-03-${day}`);

const engine = setUpTasks('2025-03-10 08:00');

/** Each day's task: a tick, the hour at which it rings or "-" for never; then a new title, and the note that stands on it. */
const shown = () =>
  shownOn(DAYS)
    .map((tasks) =>
      tasks.map((task) => {
        const state = task.status === 2 ? '✓' : (ringsAt(task)?.getHours() ?? '-');
        return `${state}${task.title.replace('跑步', '')}${task.detail ?? ''}`;
      }),
    )
    .map((tasks) => tasks.join('+') || '.')
    .join(' ');

type Change = (on: (date: string) => OccurrenceRef, master: TaskRef) => unknown;

const deletes =
  (scope: DeleteScope): Change =>
  (on) =>
    TaskService.delete(on('2025-03-14'), scope);
const moves =
  (when: string): Change =>
  (_, master) =>
    TaskService.setSchedule(master, scheduleOf(when, DAILY, ON_TIME));
const livesOn: Change = (on) => {
  TaskService.update(on('2025-03-12'), { detail: '!' });
  TaskService.setStatus(on('2025-03-13'), 2);
  TaskService.update(on('2025-03-16'), { detail: '!' });
};
const beginsAnew: Change = (on) =>
  TaskService.setSchedule(on('2025-03-14'), scheduleOf('2025-03-14 10:00', DAILY, ON_TIME));
const finishesAll: Change = (on) => {
  vi.setSystemTime(new Date(2025, 2, 18, 8));
  RecurringService.finishUntilYesterday(on('').recurringTaskId);
};
const opensThe16th: Change = (on) => TaskService.materialize(on('2025-03-16'));
const ticksThe17th: Change = (on) => TaskService.setStatus(on('2025-03-17'), 2);
const postpones: Change = (on) =>
  TaskService.setTime(on('2025-03-15'), { time: new Date(2025, 2, 15, 20), isWhole: false });
const movesAndLivesOn: Change = (on, master) => {
  moves('2025-03-12 10:00')(on, master);
  livesOn(on, master);
};
const renames: Change = (on) => TaskService.update(on('2025-03-16'), { title: '游泳' });

test.each<[there: string, here: string, expected: string, Change, Change]>([
  ['does nothing', 'lives on', '9! ✓ 9 9 9! 9', () => {}, livesOn],
  ['deletes the 14th', 'lives on', '9! ✓ . 9 9! 9', deletes(DeleteScope.This), livesOn],
  ['ends a series', 'lives on', '9! ✓ . . -! .', deletes(DeleteScope.ThisAndFollowing), livesOn],
  ['lives on', 'renames the series', '9游泳! ✓游泳 9游泳 9游泳 9游泳! 9游泳', livesOn, renames],
  ['renames a series', 'ticks the 17th', '9游泳 9游泳 9游泳 9游泳 9游泳 ✓游泳', renames, ticksThe17th],
  ['moves a series', 'lives on', '10! ✓ 10 10 10! 10', moves('2025-03-12 10:00'), livesOn],
  ['postpones the 15th', 'moves the series', '10! ✓ 10 20 10! 10', postpones, movesAndLivesOn],
  ['deletes a series', 'lives on', '-! ✓ . . -! .', deletes(DeleteScope.All), livesOn],
  ['lets it begin anew', 'lives on', '-! ✓ 10 10 10! 10', beginsAnew, livesOn],
  ['deletes a series', 'postpones the 15th', '. . . 20 . .', deletes(DeleteScope.All), postpones],
  ['finishes all until the 17th', 'opens the 16th', '✓ ✓ ✓ ✓ ✓ ✓', finishesAll, opensThe16th],
  ['deletes a series', 'renames it', '. . . . . .', deletes(DeleteScope.All), renames],
  ['deletes a series', 'moves it', '. . . . . .', deletes(DeleteScope.All), moves('2025-03-13 10:00')],
])('one device %s, another one that has not heard of it %s', async (_, __, expected, there, here) => {
  const { rule, master } = addSeries('2025-03-12 09:00', DAILY, ON_TIME);
  const on = (date: string) => ({ recurringTaskId: rule._id, date });
  const other = await merged(engine.realm);
  vi.setSystemTime(new Date(2025, 2, 11, 8));
  there(on, { id: master._id });

  SharedCommon.updateRealm(other);
  vi.setSystemTime(new Date(2025, 2, 12, 8));
  here(on, { id: master._id });

  const both = await merged(engine.realm, other);
  SharedCommon.updateRealm(both);
  await alignCopies(both);
  expect(shown()).toBe(expected);
});

test('a task that one device lets repeat and another one moves takes no other day of its series away, wherever it goes', async () => {
  const ref = { id: addTask('2025-03-12 09:00', ON_TIME)._id };
  const other = await merged(engine.realm);
  TaskService.setSchedule(ref, scheduleOf('2025-03-12 09:00', DAILY, ON_TIME));
  SharedCommon.updateRealm(other);
  vi.setSystemTime(new Date(2025, 2, 11, 8));
  TaskService.moveToDate(ref, new Date(2025, 2, 14));

  const both = await merged(engine.realm, other);
  SharedCommon.updateRealm(both);
  await alignCopies(both);
  expect(shown()).toBe('. 9 9+9 9 9 9');
  TaskService.moveToDate(ref, new Date(2025, 2, 16));
  await alignCopies(both);
  expect(shown()).toBe('. 9 9 9 9+9 9');
});

const checkItem = (subId: string, title: string): CheckItem => {
  const now = new Date();
  return { subId, title, status: 1, createdAt: now, updatedAt: now };
};

test('a day that an earlier version has stored as well has each item once, with its tick and its new title', async () => {
  const subTasks = ['跑鞋', '水', '毛巾'].map((title, place) => checkItem(`${place}`.repeat(24), title));
  const { rule } = addSeries('2025-03-10 09:00', DAILY, { subTasks });
  const day = TaskService.materialize({ recurringTaskId: rule._id, date: '2025-03-12' });
  if (!day.ok) throw new Error(day.message);
  const [shoes, water, towel] = day.data.subTasks.map(copyOfCheck);
  const placed = [0, 1].map((place) =>
    checkItem(hashedId(`${day.data._id} ${place}`), subTasks[place]!.title),
  );
  const news = [
    { ...placed[0]!, status: 2 },
    { ...placed[1]!, title: '热水' },
  ];
  runWrite(() => updateTaskDoc(day.data, { subTasks: [shoes!, { ...water!, status: 2 }, towel!, ...news] }));
  for (const _ of [1, 2]) {
    await alignCopies(engine.realm);
    expect(day.data.subTasks.map(({ title, status }) => `${title}${status}`)).toEqual([
      '跑鞋2',
      '热水2',
      '毛巾1',
    ]);
  }
});

test('of two marks on a day the deletion stays', async () => {
  const { rule } = addSeries('2025-03-10 09:00', DAILY);
  const day = new Date(2025, 2, 12);
  runWrite(() => {
    addDeriveDateToRecurringTaskDateRecord(rule, day);
    addDeleteDateToRecurringTaskDateRecord(rule, day);
  });
  await alignCopies(engine.realm);
  const marks = dateRecordsOf(rule._id).filter(({ dateOnly }) => dateOnly === '2025-03-12');
  expect(marks.map(({ type }) => type)).toEqual(['delete']);
});
