import { expect, test } from 'vitest';
import { RepeatType } from '#core/dates/repeat/repeatInfo.ts';
import { setUpTasks } from '#tasks/testing/setUpTasks.ts';
import { addSeries, addTask } from '#tasks/testing/taskFixtures.ts';
import { toTaskRef } from '#tasks/TaskRef.ts';
import { TaskService } from '#tasks/TaskService.ts';

const engine = setUpTasks('2025-03-07 08:00');

test('overdue tasks come to today with their clock time and reminder; series stay', async () => {
  const timed = addTask('2025-03-04 08:30', { sortRank: 5, reminderConfig: { type: 1, data: 10 } });
  const wholeDay = addTask('2025-03-04');
  const { first, rule } = addSeries('2025-03-06 09:00', { repeat: RepeatType.Daily });
  const virtual = { recurringTaskId: rule._id, date: '2025-03-20' };
  TaskService.postpone([...[timed, wholeDay, first].map(toTaskRef), virtual, { id: 'gone' }]);
  expect(timed).toMatchObject({ time: new Date(2025, 2, 7, 8, 30), sortRank: null });
  expect((await engine.rings()).get(timed._id)).toEqual(new Date(2025, 2, 7, 8, 20));
  expect(wholeDay.dateOnly).toBe('2025-03-07');
  expect(wholeDay.sortTime).toBe(new Date(2025, 2, 7, 23, 59, 59, 999).getTime());
  expect(first.time).toEqual(new Date(2025, 2, 6, 9));
  expect(engine.events).toEqual([]);
});
