import { expect, test } from 'vitest';
import { RepeatType } from '#core/dates/repeat/repeatInfo.ts';
import { createModel } from '#core/records/recordLayer.ts';
import { createEasyTaskListDoc } from '#core/records/taskListDocs.ts';
import { ListMember } from '#core/schema/ListMember.ts';
import { newObjectId } from '#platform/objectdb/objectId.ts';
import { runWrite } from '#tasks/runWrite.ts';
import { setUpTasks } from '#tasks/testing/setUpTasks.ts';
import { addSeries, addTask } from '#tasks/testing/taskFixtures.ts';
import { toTaskRef } from '#tasks/TaskRef.ts';
import { TaskService } from '#tasks/TaskService.ts';

const engine = setUpTasks('2025-03-07 08:00');

const addList = (fields: { type?: number; mainListId?: string } = {}) =>
  runWrite(() => createEasyTaskListDoc({ _id: newObjectId(), title: '工作', ...fields }))._id;

function messageOf(...move: Parameters<typeof TaskService.move>) {
  const result = TaskService.move(...move);
  return result.ok ? 'ok' : result.message;
}

test('a task goes into a list, its sub-list and back to the inbox', () => {
  const listId = addList();
  const subListId = addList({ type: 1, mainListId: listId });
  const task = addTask(null);
  const after = (target: Parameters<typeof TaskService.move>[1]) => {
    expect(TaskService.move(toTaskRef(task), target)).toEqual({ ok: true, data: task });
    return [task.categoryId, task.subCategoryId];
  };
  expect(after({ listId })).toEqual([listId, null]);
  expect(after({ listId, subListId })).toEqual([listId, subListId]);
  expect(after({ listId: null })).toEqual([null, null]);
  expect(engine.events).toHaveLength(3);
});

test('what is not there is refused, and so is the way out of a shared list', () => {
  const shared = addList();
  const join = (status: number) =>
    createModel(ListMember, { _id: newObjectId(), userid: newObjectId(), categoryId: shared, status });
  runWrite(() => [0, 2].map(join));
  const ref = toTaskRef(addTask(null, { categoryId: shared }));
  const { rule } = addSeries('2025-03-07', { repeat: RepeatType.Daily });
  const orphan = addList({ type: 1, mainListId: newObjectId() });
  expect(messageOf({ id: 'gone' }, { listId: null })).toBe('任务不存在或已删除');
  expect(messageOf({ recurringTaskId: rule._id, date: '2025-03-07' }, { listId: shared })).toBe(
    '请先打开这一天的任务再移动清单',
  );
  expect(messageOf(ref, { listId: newObjectId() })).toBe('清单不存在');
  expect(messageOf(ref, { listId: shared, subListId: orphan })).toBe('清单不存在');
  expect(messageOf(toTaskRef(addTask(null)), { subListId: orphan })).toBe('清单不存在');
  expect(messageOf(ref, { listId: null })).toBe('共享清单任务不可移出');
  expect(messageOf(ref, { subListId: addList({ type: 1, mainListId: shared }) })).toBe('ok');
});
