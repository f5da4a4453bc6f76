import { expect, test } from 'vitest';
import { RepeatType } from '#core/dates/repeat/repeatInfo.ts';
import { newObjectId } from '#platform/objectdb/objectId.ts';
import { setUpTasks } from '#tasks/testing/setUpTasks.ts';
import { addSeries, addTask } from '#tasks/testing/taskFixtures.ts';
import { toTaskRef } from '#tasks/TaskRef.ts';
import { TaskService } from '#tasks/TaskService.ts';
import { DeleteScope } from './deleteTask.ts';

const engine = setUpTasks('2025-03-07 08:00');

test('what a deleted series said stands on one task, in the inbox when its list has gone too', () => {
  const fields = { title: '晨跑', detail: '五公里', categoryId: newObjectId() };
  const { master } = addSeries('2025-03-07', { repeat: RepeatType.Daily }, fields);
  TaskService.delete(toTaskRef(master), DeleteScope.All);
  expect(TaskService.replaceDeleted(master)).toMatchObject({
    ok: true,
    data: { title: '晨跑', detail: '五公里', status: 1, repeat: 0, recurringTaskId: null, categoryId: null },
  });
});

test('it also stands for a task that went from the device with a lost list', () => {
  const task = addTask(null, { title: '晨跑', detail: '五公里' });
  engine.realm.write(() => engine.realm.delete(task));
  expect(TaskService.replaceDeleted(task)).toMatchObject({ data: { title: '晨跑', detail: '五公里' } });
});

test('a task that is there has no need of another', () => {
  expect(TaskService.replaceDeleted(addTask(null))).toMatchObject({ ok: false, code: 'NOT_FOUND' });
});
