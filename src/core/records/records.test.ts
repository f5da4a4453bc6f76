import { beforeEach, describe, expect, test, vi } from 'vitest';
import { ListNotification } from '#core/schema/ListNotification.ts';
import type { Task } from '#core/schema/Task.ts';
import { openTestRealm, type TestRealm } from '#core/testing/openTestRealm.ts';
import { newObjectId } from '#platform/objectdb/objectId.ts';
import { toJSONPure } from './plainData.ts';
import { queryPreferenceDoc, updatePreferenceDoc } from './preferenceDocs.ts';
import { deleteModel, createModel } from './recordLayer.ts';
import { createRecurringTaskDoc, updateRecurringTaskDoc } from './recurringTaskDocs.ts';
import { createTaskDoc, type NewTask, updateTaskDoc } from './taskDocs.ts';
import { hasReadListNotiFromIds } from './taskListDocs.ts';

const END_OF_5_MARCH = new Date(2024, 2, 5, 23, 59, 59, 999);

let setup: TestRealm;
beforeEach(async () => {
  setup = await openTestRealm();
});

const write = <T>(change: () => T): T => setup.realm.write(change);
const newTask = (data: Partial<NewTask> = {}): Task =>
  write(() => createTaskDoc({ _id: newObjectId(), title: '买牛奶', repeat: 0, level: 0, ...data }));

describe('the day text of a task', () => {
  test('comes from a whole-day time, unless it is given', () => {
    const wholeDay = { isWhole: true, time: END_OF_5_MARCH };
    expect(newTask(wholeDay)).toMatchObject({
      dateOnly: '2024-03-05',
      timezone: Intl.DateTimeFormat().resolvedOptions().timeZone,
    });
    expect(newTask({ ...wholeDay, dateOnly: '2024-03-06' }).dateOnly).toBe('2024-03-06');
  });

  test.each([
    { changes: { isWhole: false }, dateOnly: null },
    { changes: { time: null }, dateOnly: null },
    { changes: { title: '买面包' }, dateOnly: '2024-03-05' },
    {
      changes: { time: new Date(2024, 2, 9, 23, 59, 59, 999), dateOnly: '2000-01-01' },
      dateOnly: '2024-03-09',
    },
  ])('after $changes is $dateOnly', ({ changes, dateOnly }) => {
    const task = newTask({ isWhole: true, time: END_OF_5_MARCH });
    write(() => updateTaskDoc(task, changes));
    expect(task.dateOnly).toBe(dateOnly);
  });
});

test('completion is stamped at the change of status only, and never cleared', () => {
  vi.useFakeTimers({ now: 1000, toFake: ['Date'] });
  const task = newTask({ status: 1 });
  write(() => updateTaskDoc(task, { status: 2 }));
  vi.setSystemTime(5000);
  write(() => updateTaskDoc(task, { status: 2 }));
  write(() => updateTaskDoc(task, { status: 1 }));
  expect(task.finishedAt).toEqual(new Date(1000));
  write(() => updateTaskDoc(task, { status: 3 }));
  expect(task.abandonedAt).toEqual(new Date(5000));
  vi.useRealTimers();
});

test('a rule lies in the list of its master task and stores no day shift', () => {
  const task = newTask({ categoryId: 'L', subCategoryId: 'S' });
  const repeatInfo = { repeat: 1, _dayShift: 1 };
  const rule = write(() =>
    createRecurringTaskDoc({
      _id: newObjectId(),
      repeat: 1,
      startDate: new Date(),
      task,
      categoryId: 'X',
      repeatInfo,
    }),
  );
  expect(rule).toMatchObject({ categoryId: 'L', subCategoryId: 'S' });
  write(() =>
    updateRecurringTaskDoc(rule, { repeatInfo: { repeat: 2, _dayShift: 1 } as { repeat: number } }),
  );
  expect(toJSONPure(rule).repeatInfo).not.toHaveProperty('_dayShift');
  expect(repeatInfo).toHaveProperty('_dayShift');
});

test('the preference record is the own, present one', () => {
  expect(queryPreferenceDoc()).toBe(setup.preference);
  write(() => updatePreferenceDoc({ weekStartDay: 0 }));
  expect(setup.preference.weekStartDay).toBe(0);
  write(() => deleteModel(setup.preference));
  expect(write(() => updatePreferenceDoc({ weekStartDay: 6 }))).toBeNull();
});

test('only the notices named are marked as read', () => {
  const [first, second] = write(() =>
    [0, 1].map((type) =>
      createModel(ListNotification, { _id: newObjectId(), userId: setup.user._id, type, hasRead: false }),
    ),
  );
  write(() => hasReadListNotiFromIds([first!._id, newObjectId()]));
  expect([first!.hasRead, second!.hasRead]).toEqual([true, false]);
});
