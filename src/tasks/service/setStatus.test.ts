import { expect, test } from 'vitest';
import { RepeatType } from '#core/dates/repeat/repeatInfo.ts';
import { setUpTasks } from '#tasks/testing/setUpTasks.ts';
import { addSeries, addTask, storedTasks } from '#tasks/testing/taskFixtures.ts';
import { toTaskRef } from '#tasks/TaskRef.ts';
import { TaskService } from '#tasks/TaskService.ts';

const engine = setUpTasks('2025-03-07 08:00');

test('only a change is written and told', () => {
  const task = addTask(null);
  const ref = toTaskRef(task);
  const { updatedAt } = task;
  expect(TaskService.setStatus(ref, 1)).toEqual({ ok: true, data: task });
  expect(task.updatedAt).toEqual(updatedAt);
  TaskService.toggleStatus(ref);
  TaskService.setStatus(ref, 3);
  TaskService.toggleStatus(ref);
  expect(engine.events).toEqual(
    [
      { from: 1, to: 2 },
      { from: 2, to: 3 },
      { from: 3, to: 1 },
    ].map((change) => ({ type: 'statusChanged', taskId: task._id, ...change })),
  );
});

test('a master has no status of its own', () => {
  const { master } = addSeries('2025-03-07', { repeat: RepeatType.Daily });
  const ref = toTaskRef(master);
  const refused = { ok: false, message: '周期任务的规则不能直接完成，请到具体某一天的任务里操作' };
  expect(TaskService.setStatus(ref, 2)).toMatchObject(refused);
  expect(TaskService.toggleStatus(ref)).toMatchObject(refused);
  expect(TaskService.reorder(ref, null, { section: 'TASK_HEADER_TODAY' })).toMatchObject(refused);
  expect(TaskService.setStatus(toTaskRef(addTask(null)), 9)).toMatchObject({ code: 'INVALID_INPUT' });
  expect(master.status).toBe(9);
});

test('a finished occurrence brings the next ones', () => {
  const { rule } = addSeries('2025-03-07', { repeat: RepeatType.Daily });
  const result = TaskService.setStatus({ recurringTaskId: rule._id, date: '2025-03-12' }, 2);
  expect(result).toMatchObject({ data: { dateOnly: '2025-03-12', status: 2 } });
  expect(storedTasks().slice(4)).toEqual(['2025-03-12 status 2', '2025-03-13', '2025-03-14', '2025-03-15']);
});

test('many at once: quietly, without masters and what is gone', () => {
  const { master } = addSeries('2025-03-07', { repeat: RepeatType.Daily });
  const tasks = [addTask(null), addTask(null)];
  const refs = [toTaskRef(tasks[0]!), toTaskRef(master), { id: 'gone' }, toTaskRef(tasks[1]!)];
  expect(TaskService.setStatusMany(refs, 2)).toEqual({ ok: true, data: tasks });
  expect(engine.events).toMatchObject(tasks.map(({ _id }) => ({ taskId: _id, to: 2, batch: true })));
});
