import { expect, test } from 'vitest';
import { RepeatType } from '#core/dates/repeat/repeatInfo.ts';
import { newObjectId } from '#platform/objectdb/objectId.ts';
import { setUpTasks } from '#tasks/testing/setUpTasks.ts';
import { storedTasks, whenFields } from '#tasks/testing/taskFixtures.ts';
import { TaskService } from '#tasks/TaskService.ts';

const engine = setUpTasks('2025-03-07 08:00');

const create = (when: string | null, repeat: number, endDate?: Date) =>
  TaskService.create({
    task: { _id: newObjectId(), title: '跑步', status: 1, level: 0, repeat, ...(when && whenFields(when)) },
    endDate,
  });

test('a repeating task begins a series and is told once', () => {
  const result = create('2025-03-07 09:00', RepeatType.Daily, new Date(2025, 2, 9));
  expect(storedTasks()).toEqual(['2025-03-07 09:00', '2025-03-08 09:00', '2025-03-09 09:00']);
  expect(result).toMatchObject({ ok: true, data: { time: new Date(2025, 2, 7, 9) } });
  expect(engine.events).toEqual([{ type: 'created', taskId: result.ok && result.data._id }]);
});

test('a repeat needs a date', () => {
  expect(create(null, RepeatType.Weekly)).toMatchObject({ ok: false, code: 'REPEAT_REQUIRES_TIME' });
  expect(storedTasks()).toEqual([]);
  expect(create(null, RepeatType.None)).toMatchObject({ data: { time: null, recurringTaskId: null } });
});

test('a repeat that would end before it begins is refused', () => {
  expect(create('2025-03-07', RepeatType.Daily, new Date(2025, 2, 6))).toMatchObject({
    ok: false,
    message: '结束日期不能早于开始日期',
  });
  expect(storedTasks()).toEqual([]);
});
