import { expect, test, vi } from 'vitest';
import { RepeatType } from '#core/dates/repeat/repeatInfo.ts';
import { mergeVersions } from '#core/records/mergeVersions.ts';
import { DOC_STATUS } from '#core/schema/bookkeeping.ts';
import { setUpTasks } from '#tasks/testing/setUpTasks.ts';
import { addSeries, addTask, shownOn, storedTasks } from '#tasks/testing/taskFixtures.ts';
import { toTaskRef } from '#tasks/TaskRef.ts';
import { sortTasks } from '#tasks/order/taskSort.ts';
import { TaskService } from '#tasks/TaskService.ts';

const engine = setUpTasks('2025-03-07 08:00');

test.each([
  { section: 'TASK_HEADER_EXPIRED', stored: '2025-03-06 09:00' },
  { section: 'TASK_HEADER_TODAY', stored: '2025-03-07 09:00' },
  { section: 'TASK_HEADER_FUTURE', stored: '2025-03-08 09:00' },
  { section: 'TASK_HEADER_TIME_NONE', stored: 'no date' },
  { section: 'TASK_HEADER_ISABANDONED', stored: '2025-03-01 09:00 status 3' },
  { section: 'TASK_HEADER_FINISHED', stored: '2025-03-01 09:00 status 2', isSame: true },
])('a finished task in $section is $stored', ({ section, stored, isSame }) => {
  const task = addTask('2025-03-01 09:00', { status: 2 });
  TaskService.reorder(toTaskRef(task), null, { section });
  expect(storedTasks()).toEqual([stored]);
  const changes = engine.events.filter(({ type }) => type === 'statusChanged');
  expect(changes).toMatchObject(isSame ? [] : [{ from: 2, to: task.status }]);
});

test('a drop into another section finds its place by the new date', () => {
  const [early, late] = [addTask('2025-03-07 09:00'), addTask('2025-03-07 11:00')];
  const task = addTask('2025-03-01 15:00');
  const placement = { groupItems: [early, late], insertIndex: 1 };
  TaskService.reorder(toTaskRef(task), placement, { section: 'TASK_HEADER_TODAY' });
  expect(sortTasks([early, late, task])).toEqual([early, task, late]);
  expect(task.time).toEqual(new Date(2025, 2, 7, 15));
  expect(engine.events).toMatchObject([{ type: 'updated', fields: ['sortTime', 'sortRank'] }]);
});

test('a neighbour that makes room for a drop stays deleted where another device has deleted it meanwhile', () => {
  const neighbours = [1, 2].map(() => addTask('2025-03-07 09:00', { sortRank: 5, sortTime: 1 }));
  const deletions = neighbours.map((task) => ({
    ...task.toPlain(),
    docStatus: DOC_STATUS.SOFT_DELETE,
    updatedAt: new Date(Date.now() + 60_000),
  }));
  vi.setSystemTime(new Date(2025, 2, 7, 9));
  const task = addTask('2025-03-07 15:00');
  TaskService.reorder(toTaskRef(task), { groupItems: neighbours, insertIndex: 1 });
  expect(sortTasks([task, ...neighbours])[1]).toBe(task);
  const merged = neighbours.map((task, place) => mergeVersions('TaskV1', deletions[place]!, task.toPlain()));
  expect(merged).toMatchObject([1, 2].map(() => ({ news: { docStatus: DOC_STATUS.SOFT_DELETE } })));
});

test('a drop onto another day puts the task first there', () => {
  const others = [addTask('2025-03-09 09:00', { status: 2 }), addTask('2025-03-09 10:00')];
  const { rule, master } = addSeries('2025-03-07 18:00', { repeat: RepeatType.Weekly });
  const day = new Date(2025, 2, 9);
  const result = TaskService.moveToDate({ recurringTaskId: rule._id, date: '2025-04-11' }, day);
  const task = result.ok ? result.data : null;
  expect(task?.time).toEqual(new Date(2025, 2, 9, 18));
  expect(sortTasks([...others, task!])).toEqual([task, others[1], others[0]]);
  const wholeDay = addTask('2025-03-07');
  TaskService.moveToDate(toTaskRef(wholeDay), new Date(2025, 2, 20));
  expect(wholeDay).toMatchObject({
    dateOnly: '2025-03-20',
    sortTime: new Date(2025, 2, 20, 23, 59, 59, 999).getTime(),
  });
  expect(TaskService.moveToDate(toTaskRef(master), day)).toMatchObject({ code: 'NOT_FOUND' });
  expect(TaskService.moveToDate(toTaskRef(addTask(null)), day)).toMatchObject({
    message: '拖拽的任务没有具体时间',
  });
});

test('a drop onto another day puts the task above occurrences that are not stored yet', () => {
  addSeries('2025-03-07 08:30', { repeat: RepeatType.Daily }, { title: '晨跑' });
  const task = addTask('2025-03-07 14:30', { title: '复盘' });
  TaskService.moveToDate(toTaskRef(task), new Date(2025, 2, 20));
  expect(shownOn(['2025-03-20'])[0]!.map(({ title }) => title)).toEqual(['复盘', '晨跑']);
});
