import { expect, test } from 'vitest';
import { RepeatType } from '#core/dates/repeat/repeatInfo.ts';
import { activeObjects } from '#core/records/recordLayer.ts';
import { Task } from '#core/schema/Task.ts';
import { copyOfCheck, updateTaskDoc } from '#core/records/taskDocs.ts';
import { SharedCommon } from '#core/shared/SharedCommon.ts';
import { alignCopies } from '#tasks/recurring/alignCopies.ts';
import { runWrite } from '#tasks/runWrite.ts';
import { merged } from '#tasks/testing/merged.ts';
import { setUpTasks } from '#tasks/testing/setUpTasks.ts';
import { addSeries, addTask } from '#tasks/testing/taskFixtures.ts';
import { toTaskRef } from '#tasks/TaskRef.ts';
import { TaskService } from '#tasks/TaskService.ts';

const engine = setUpTasks('2025-03-07 08:00');

const items = (...titles: string[]) =>
  titles.map((title) => ({
    subId: title,
    title,
    status: 1,
    createdAt: new Date(0),
    updatedAt: new Date(0),
  }));
const listOf = (task: Task) => task.subTasks.map(({ title, status }) => `${title} ${status}`);

test('the task follows its items', () => {
  const task = addTask(null, { subTasks: items('a', 'b') });
  const ref = toTaskRef(task);
  const after = (operation: () => unknown) => {
    operation();
    return [task.status, ...listOf(task)];
  };
  expect(after(() => TaskService.setSubTaskStatus(ref, 'a'))).toEqual([1, 'a 2', 'b 1']);
  engine.events.length = 0;
  expect(after(() => TaskService.setSubTaskStatus(ref, 'b', 2))).toEqual([2, 'a 2', 'b 2']);
  expect(engine.events).toMatchObject([
    { type: 'statusChanged', from: 1, to: 2 },
    { type: 'updated', fields: ['subTasks'] },
  ]);
  expect(after(() => TaskService.addSubTask(ref, 'c'))).toEqual([1, 'a 2', 'b 2', 'c 1']);
  expect(after(() => TaskService.removeSubTask(ref, task.subTasks[2]!.subId))).toEqual([2, 'a 2', 'b 2']);
  expect(after(() => TaskService.updateSubTask(ref, 'b', 'B'))).toEqual([2, 'a 2', 'B 2']);
  TaskService.removeSubTask(ref, 'a');
  expect(after(() => TaskService.removeSubTask(ref, 'b'))).toEqual([2]);
});

test('an item without text and an item that is gone are refused', () => {
  const ref = toTaskRef(addTask(null, { subTasks: items('a') }));
  expect(TaskService.addSubTask(ref, ' ')).toMatchObject({ message: '子任务内容不能为空' });
  expect(TaskService.updateSubTask(ref, 'a', ' ')).toMatchObject({ message: '子任务内容不能为空' });
  expect(TaskService.removeSubTask(ref, 'b')).toMatchObject({ message: '子任务不存在' });
  expect(TaskService.removeSubTask({ id: 'gone' }, 'a')).toMatchObject({ message: '任务不存在或已删除' });
});

test('an item of a virtual occurrence is the one at its place in the stored task', () => {
  const { rule, master } = addSeries(
    '2025-03-07',
    { repeat: RepeatType.Daily },
    { subTasks: items('a', 'b') },
  );
  const ref = { recurringTaskId: rule._id, date: '2025-03-20' };
  const result = TaskService.setSubTaskStatus(ref, master.subTasks[1]!.subId);
  expect(result.ok && listOf(result.data)).toEqual(['a 1', 'b 2']);
  expect(listOf(master)).toEqual(['a 1', 'b 1']);
});

test('the list of a master goes to all occurrences that are not finished', () => {
  const { first, rule, master } = addSeries(
    '2025-03-07',
    { repeat: RepeatType.Daily },
    { subTasks: items('a') },
  );
  TaskService.setStatus(toTaskRef(first), 2);
  TaskService.addSubTask(toTaskRef(master), 'b');
  const next = TaskService.materialize({ recurringTaskId: rule._id, date: '2025-03-08' });
  expect(next.ok && listOf(next.data)).toEqual(['a 1', 'b 1']);
  expect(listOf(first)).toEqual(['a 2']);
  expect(master.status).toBe(9);
});

test('a new list of a series leaves what was ticked and written on its days', () => {
  const { rule, master } = addSeries(
    '2025-03-07',
    { repeat: RepeatType.Daily },
    { subTasks: items('a', 'b') },
  );
  const day = { recurringTaskId: rule._id, date: '2025-03-08' };
  const ticked = TaskService.materialize(day);
  const list = ticked.ok ? ticked.data.subTasks : [];
  TaskService.setSubTaskStatus(day, list[0]!.subId);
  TaskService.addSubTask(day, 'x');
  TaskService.addSubTask(toTaskRef(master), 'c');
  TaskService.removeSubTask(toTaskRef(master), master.subTasks[1]!.subId);
  TaskService.updateSubTask(toTaskRef(master), master.subTasks[0]!.subId, 'A');
  expect(ticked.ok && listOf(ticked.data)).toEqual(['A 2', 'x 1', 'c 1']);
});

test('of several items that say the same, a change of the list of a series touches one', () => {
  const subTasks = items('a', 'b', 'c').map((item) => ({ ...item, title: '喝水' }));
  const { first, master } = addSeries('2025-03-07', { repeat: RepeatType.Daily }, { subTasks });
  const ref = toTaskRef(master);
  TaskService.updateSubTask(ref, master.subTasks[1]!.subId, '喝茶');
  expect(listOf(first)).toEqual(['喝水 1', '喝茶 1', '喝水 1']);
  TaskService.removeSubTask(ref, master.subTasks[0]!.subId);
  expect(listOf(first)).toEqual(['喝茶 1', '喝水 1']);
});

test('when two devices change the list of a master, no day has an item twice', async () => {
  const { master } = addSeries('2025-03-07', { repeat: RepeatType.Daily }, { subTasks: items('a') });
  const here = engine.realm;
  const there = await merged(here);
  TaskService.addSubTask({ id: master._id }, 'b');
  SharedCommon.updateRealm(there);
  TaskService.addSubTask({ id: master._id }, 'c');
  const lists = activeObjects(await merged(here, there), Task).items.map(listOf);
  expect(new Set(lists.map((list) => list.toSorted().join()))).toEqual(new Set(['a 1,b 1,c 1']));
});

test('an item that a series loses is gone from its days for good, also where another was ticked meanwhile', async () => {
  const subTasks = items('a', 'b');
  const { first, master } = addSeries('2025-03-07', { repeat: RepeatType.Daily }, { subTasks });
  TaskService.addSubTask({ id: master._id }, 'c');
  const here = engine.realm;
  const there = await merged(here);
  TaskService.setSubTaskStatus({ id: first._id }, 'a');
  SharedCommon.updateRealm(there);
  TaskService.removeSubTask({ id: master._id }, master.subTasks[2]!.subId);
  const server = await merged(here, there);
  for (const device of [here, there]) {
    const synchronised = await merged(device, server);
    expect(listOf(synchronised.find(Task, first._id)!)).toEqual(['a 2', 'b 1']);
  }
});

test('no item stands twice on the first day of a series that follows it on one device, and is ticked on another', async () => {
  const subTasks = items('a', 'b', 'c');
  const { first, master } = addSeries('2025-03-07', { repeat: RepeatType.Daily }, { subTasks });
  const here = engine.realm;
  const there = await merged(here);
  TaskService.setSubTaskStatus({ id: first._id }, 'a');
  SharedCommon.updateRealm(there);
  // The series has come before its days.
  const arrived = there.find(Task, master._id)!;
  runWrite(() => updateTaskDoc(arrived, { subTasks: arrived.subTasks.slice(0, 2).map(copyOfCheck) }));
  await alignCopies(there);
  const both = await merged(here, there);
  expect(listOf(both.find(Task, first._id)!).toSorted()).toEqual(['a 2', 'b 1']);
});
