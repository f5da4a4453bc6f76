import { expect, test, vi } from 'vitest';
import { RepeatType } from '#core/dates/repeat/repeatInfo.ts';
import { SharedCommon } from '#core/shared/SharedCommon.ts';
import { toDate } from '#core/dates/day.ts';
import { DeleteScope } from '#tasks/service/deleteTask.ts';
import type { TaskRef } from '#tasks/TaskRef.ts';
import { TaskService } from '#tasks/TaskService.ts';
import { merged } from '#tasks/testing/merged.ts';
import { setUpTasks } from '#tasks/testing/setUpTasks.ts';
import { addSeries, scheduleOf, shownOn } from '#tasks/testing/taskFixtures.ts';
import { alignCopies } from './alignCopies.ts';

const DAILY = { repeat: RepeatType.Daily };
const DAYS = ['12', '13', '14', '15', '16', '17'].map((day) => `2025-03-${day}`);

const engine = setUpTasks('2025-03-10 08:00');

/** The hour of each day's task or a tick, with the note that stands on it. */
const shown = () =>
  shownOn(DAYS)
    .map((tasks) =>
      tasks.map(
        ({ time, status, detail }) => (status === 2 ? '✓' : toDate(time!).getHours()) + (detail ?? ''),
      ),
    )
    .map((tasks) => tasks.join('+') || '-')
    .join(' ');

type Change = (on: (date: string) => TaskRef, master: TaskRef) => unknown;

const deletes =
  (scope: DeleteScope): Change =>
  (on) =>
    TaskService.delete(on('2025-03-14'), scope);
const moves =
  (when: string): Change =>
  (_, master) =>
    TaskService.setSchedule(master, scheduleOf(when, DAILY));
const livesOn: Change = (on) => {
  TaskService.setStatus(on('2025-03-12'), 2);
  TaskService.setStatus(on('2025-03-13'), 2);
  TaskService.update(on('2025-03-15'), { detail: '!' });
};
const postpones: Change = (on) =>
  TaskService.setTime(on('2025-03-15'), { time: new Date(2025, 2, 15, 20), isWhole: false });
const movesAndLivesOn: Change = (on, master) => {
  TaskService.setStatus(on('2025-03-12'), 2);
  moves('2025-03-10 10:00')(on, master);
  livesOn(on, master);
};
const renames: Change = (on) => TaskService.update(on('2025-03-16'), { title: '游泳' });

test.each<[there: string, here: string, expected: string, Change, Change]>([
  ['does nothing', 'lives on', '✓ ✓ 9 9! 9 9', () => {}, livesOn],
  ['deletes the 14th', 'lives on', '✓ ✓ - 9! 9 9', deletes(DeleteScope.This), livesOn],
  ['ends a series', 'lives on', '✓ ✓ - 9! - -', deletes(DeleteScope.ThisAndFollowing), livesOn],
  ['moves a series', 'lives on', '✓ ✓ 10 9! 10 10', moves('2025-03-10 10:00'), livesOn],
  ['postpones the 15th', 'moves the series', '✓ ✓ 10 20! 10 10', postpones, movesAndLivesOn],
  ['deletes a series', 'lives on', '✓ ✓ - 9! - -', deletes(DeleteScope.All), livesOn],
  ['deletes a series', 'renames it', '- - - - - -', deletes(DeleteScope.All), renames],
  ['deletes a series', 'moves it', '- - - - - -', deletes(DeleteScope.All), moves('2025-03-13 10:00')],
])('one device %s, another one that has not heard of it %s', async (_, __, expected, there, here) => {
  const { rule, master } = addSeries('2025-03-10 09:00', DAILY);
  const on = (date: string) => ({ recurringTaskId: rule._id, date });
  const other = await merged(engine.realm);
  vi.setSystemTime(new Date(2025, 2, 11, 8));
  there(on, { id: master._id });

  SharedCommon.updateRealm(other);
  vi.setSystemTime(new Date(2025, 2, 12, 8));
  here(on, { id: master._id });

  const both = await merged(engine.realm, other);
  SharedCommon.updateRealm(both);
  alignCopies(both);
  expect(shown()).toBe(expected);
});
