import { expect, test, vi } from 'vitest';
import { RepeatType } from '#core/dates/repeatType.ts';
import { SharedCommon } from '#core/records/SharedCommon.ts';
import { DeleteScope } from '#tasks/DeleteScope.ts';
import type { TaskRef } from '#tasks/TaskRef.ts';
import { TaskService } from '#tasks/TaskService.ts';
import { merged } from '#tasks/testing/merged.ts';
import { setUpTasks } from '#tasks/testing/setUpTasks.ts';
import { addSeries, scheduleOf, shownOn } from '#tasks/testing/taskFixtures.ts';
import { removeLeftovers } from './removeLeftovers.ts';

const DAILY = { repeat: RepeatType.Daily };
const DAYS = ['2025-03-13', '2025-03-14', '2025-03-15', '2025-03-16', '2025-03-17'];
const engine = setUpTasks('2025-03-10 08:00');

const shown = () =>
  shownOn(DAYS).map(
    (tasks) => tasks.map(({ title, time }) => title + new Date(time!).getHours()).join('+') || '-',
  );

type Change = (ref: TaskRef, master: TaskRef) => unknown;

test.each<[string, Change, string]>([
  ['deletes the 15th', (ref) => TaskService.delete(ref), 'a9 a9 - a9 a9'],
  [
    'ends the series before the 15th',
    (ref) => TaskService.delete(ref, DeleteScope.ThisAndFollowing),
    'a9 a9 - - -',
  ],
  ['deletes the series', (ref) => TaskService.delete(ref, DeleteScope.All), 'a9 - - - -'],
  [
    'deletes the 15th and renames the series',
    (ref, master) => [TaskService.delete(ref), TaskService.update(master, { title: 'b' })],
    'a9 b9 - b9 b9',
  ],
  ['renames the series', (_, master) => TaskService.update(master, { title: 'b' }), 'a9 b9 b9 b9 b9'],
  [
    'moves the series to 10:00',
    (_, master) => TaskService.setSchedule(master, scheduleOf('2025-03-10 10:00', DAILY)),
    'a9 a10 a10 a10 a10',
  ],
  [
    'begins the series anew',
    (ref) => TaskService.setSchedule(ref, scheduleOf('2025-03-13 10:00', DAILY)),
    'a10 a10 a10 a10 a10',
  ],
])('one device %s while another one ticks the 13th off', async (_, change, expected) => {
  const { rule, master } = addSeries('2025-03-10 09:00', DAILY, { title: 'a' });
  const here = engine.realm;
  const there = await merged(here);
  vi.setSystemTime(new Date(2025, 2, 11, 8));
  change({ recurringTaskId: rule._id, date: '2025-03-15' }, { id: master._id });
  SharedCommon.updateRealm(there);
  vi.setSystemTime(new Date(2025, 2, 13, 8));
  TaskService.setStatus({ recurringTaskId: rule._id, date: '2025-03-13' }, 2);
  const both = await merged(here, there);
  SharedCommon.updateRealm(both);
  removeLeftovers(both);
  expect(shown().join(' ')).toBe(expected);
});
