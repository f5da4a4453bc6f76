import { expect, test, vi } from 'vitest';
import { RepeatType } from '#core/dates/repeatType.ts';
import { SharedCommon } from '#core/records/SharedCommon.ts';
import { DeleteScope } from '#tasks/DeleteScope.ts';
import { TaskService } from '#tasks/TaskService.ts';
import { merged } from '#tasks/testing/merged.ts';
import { setUpTasks } from '#tasks/testing/setUpTasks.ts';
import { addSeries, scheduleOf, shownOn } from '#tasks/testing/taskFixtures.ts';
import { removeLeftovers } from './removeLeftovers.ts';

const DAILY = { repeat: RepeatType.Daily };
const DAYS = ['2025-03-13', '2025-03-14', '2025-03-15', '2025-03-16', '2025-03-17'];
const engine = setUpTasks('2025-03-10 08:00');

const shown = () =>
  shownOn(DAYS).map((tasks) => tasks.map(({ time }) => new Date(time!).getHours()).join('+') || '-');

type Ref = Parameters<typeof TaskService.delete>[0];

test.each<[string, (ref: Ref) => unknown, string]>([
  ['deletes the 15th', (ref) => TaskService.delete(ref), '9 9 - 9 9'],
  ['ends the series before it', (ref) => TaskService.delete(ref, DeleteScope.ThisAndFollowing), '9 9 - - -'],
  ['deletes the series', (ref) => TaskService.delete(ref, DeleteScope.All), '9 - - - -'],
  [
    'moves the series to 10:00',
    (ref) => TaskService.setSchedule(ref, scheduleOf('2025-03-13 10:00', DAILY)),
    '10 10 10 10 10',
  ],
])('one device %s while another one ticks the 13th off', async (_, change, expected) => {
  const { rule } = addSeries('2025-03-10 09:00', DAILY);
  const here = engine.realm;
  const there = await merged(here);
  vi.setSystemTime(new Date(2025, 2, 11, 8));
  change({ recurringTaskId: rule._id, date: '2025-03-15' });
  SharedCommon.updateRealm(there);
  vi.setSystemTime(new Date(2025, 2, 13, 8));
  TaskService.setStatus({ recurringTaskId: rule._id, date: '2025-03-13' }, 2);
  const both = await merged(here, there);
  SharedCommon.updateRealm(both);
  removeLeftovers(both);
  expect(shown().join(' ')).toBe(expected);
});
