import { expect, test } from 'vitest';
import { RepeatType } from '#core/dates/repeat/repeatInfo.ts';
import { updateTaskDoc } from '#core/records/taskDocs.ts';
import { isDeleted } from '#core/schema/bookkeeping.ts';
import { DeleteScope } from './deleteTask.ts';
import { dateRecordsOf } from '#tasks/recurring/dateRecords.ts';
import { runWrite } from '#tasks/runWrite.ts';
import { setUpTasks } from '#tasks/testing/setUpTasks.ts';
import { addSeries, addTask, shownOn, storedTasks } from '#tasks/testing/taskFixtures.ts';
import { toTaskRef } from '#tasks/TaskRef.ts';
import { TaskService } from '#tasks/TaskService.ts';

const DAILY = { repeat: RepeatType.Daily };

const engine = setUpTasks('2025-03-07 08:00');

const daysShown = () => {
  const days = ['06', '07', '08', '09', '10', '11', '12', '13'];
  return days.filter((_, i) => shownOn(days.map((day) => `2025-03-${day}`))[i]!.length > 0);
};

test.each([
  { scope: DeleteScope.This, day: '08', left: ['07', '09', '10', '11', '12', '13'] },
  { scope: DeleteScope.This, day: '12', left: ['07', '08', '09', '10', '11', '13'] },
  { scope: DeleteScope.ThisAndFollowing, day: '09', left: ['07', '08'] },
  { scope: DeleteScope.ThisAndFollowing, day: '12', left: ['07', '08', '09', '10', '11'] },
  { scope: DeleteScope.ThisAndFollowing, day: '07', left: [] },
  { scope: DeleteScope.All, day: '12', left: [] },
])('$scope from $day on leaves $left of a series', ({ scope, day, left }) => {
  const { first, rule } = addSeries('2025-03-07', DAILY);
  if (day !== '07') TaskService.setStatus(toTaskRef(first), 2);
  const ref = { recurringTaskId: rule._id, date: `2025-03-${day}` };
  expect(TaskService.delete(ref, scope)).toMatchObject({ ok: true });
  expect(daysShown()).toEqual(left);
  expect(TaskService.delete(ref, scope)).toMatchObject({ ok: false, code: 'NOT_FOUND' });
  expect(dateRecordsOf(rule._id).length > 0).toBe(left.length > 0);
  // Lists show the card of every rule.
  expect(isDeleted(rule.docStatus)).toBe(left.length === 0);
});

test('a deleted occurrence brings the next one, a virtual one only leaves its day', () => {
  const { first, rule } = addSeries('2025-03-07', DAILY);
  TaskService.delete({ recurringTaskId: rule._id, date: '2025-03-12' });
  expect(storedTasks()).toHaveLength(4);
  TaskService.delete({ recurringTaskId: rule._id, date: '2025-03-10' });
  expect(storedTasks().slice(3)).toEqual(['2025-03-11', '2025-03-13', '2025-03-14']);
  TaskService.delete(toTaskRef(first));
  expect(engine.events).toMatchObject([
    { taskIds: [] },
    { taskIds: [expect.any(String)] },
    { taskIds: [first._id] },
  ]);
});

test('whatever the scope, a task that has no series or no date goes alone', () => {
  const { first, rule } = addSeries('2025-03-07', DAILY);
  // It left the series, but still names it.
  const other = addTask('2025-03-20', { recurringTaskId: rule._id });
  TaskService.delete(toTaskRef(other), DeleteScope.All);
  runWrite(() => updateTaskDoc(first, { time: null }));
  TaskService.delete(toTaskRef(first), DeleteScope.ThisAndFollowing);
  expect([other.docStatus, first.docStatus, rule.docStatus]).toEqual([99, 99, 0]);
  expect(storedTasks()).toHaveLength(3);
});
