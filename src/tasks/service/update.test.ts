import { expect, test } from 'vitest';
import { RepeatType } from '#core/dates/repeat/repeatInfo.ts';
import { createTagDoc } from '#core/records/taskDocs.ts';
import { newObjectId } from '#platform/objectdb/objectId.ts';
import { occurrencesOf } from '#tasks/recurring/recurringEngine.ts';
import { runWrite } from '#tasks/runWrite.ts';
import { setUpTasks } from '#tasks/testing/setUpTasks.ts';
import { addSeries, addTask } from '#tasks/testing/taskFixtures.ts';
import { toTaskRef } from '#tasks/TaskRef.ts';
import { TaskService } from '#tasks/TaskService.ts';
import type { TaskPatch } from './update.ts';

const engine = setUpTasks('2025-03-07 08:00');

test.each<{ patch: TaskPatch; message: string }>([
  { patch: { title: '  ' }, message: '标题不能为空' },
  { patch: { tagId: 'no id' }, message: '标签不存在' },
  { patch: {}, message: '没有要修改的内容' },
])('$patch is refused: $message', ({ patch, message }) => {
  const { first, rule } = addSeries('2025-03-07', { repeat: RepeatType.Daily });
  const ref = { recurringTaskId: rule._id, date: '2025-03-20' };
  expect(TaskService.update(ref, patch)).toEqual({ ok: false, code: 'INVALID_INPUT', message });
  expect(occurrencesOf(engine.realm, rule._id)).toHaveLength(4);
  expect(first.title).toBe('跑步');
});

test('a tag is given and taken away', () => {
  const task = addTask(null);
  const tag = runWrite(() => createTagDoc({ _id: newObjectId(), title: '运动', color: '#fff' }));
  TaskService.update(toTaskRef(task), { tagId: tag._id });
  expect(task).toMatchObject({ tag, tagId: tag._id });
  TaskService.update(toTaskRef(task), { tagId: null, detail: '五公里' });
  expect(task).toMatchObject({ tag: null, tagId: null, detail: '五公里' });
  expect(engine.events.at(-1)).toMatchObject({ type: 'updated', fields: ['tag', 'tagId', 'detail'] });
});

test('a series shares its title, an occurrence keeps its own detail', () => {
  const { first, rule, master } = addSeries('2025-03-07', { repeat: RepeatType.Daily });
  TaskService.setStatus(toTaskRef(first), 2);
  const later = { recurringTaskId: rule._id, date: '2025-03-20' };
  TaskService.update(later, { title: '游泳', detail: '只有这天' });
  const details = () =>
    occurrencesOf(engine.realm, rule._id).map(({ title, detail }) => `${title} ${detail}`);
  expect(details()).toEqual([...Array<string>(4).fill('游泳 null'), '游泳 只有这天']);
  const write = (detail: string) => TaskService.update(toTaskRef(master), { detail });
  write('每天');
  expect(details()).toEqual(['游泳 null', ...Array<string>(3).fill('游泳 每天'), '游泳 每天\n只有这天']);
  write('');
  expect(details()).toEqual(['游泳 null', ...Array<string>(3).fill('游泳 '), '游泳 只有这天']);
});
