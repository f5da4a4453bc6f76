import { expect, test, vi } from 'vitest';
import { describeInZones } from '#core/dates/zones/describeInZones.ts';
import { RepeatType } from '#core/dates/repeat/repeatInfo.ts';
import { activeObjects } from '#core/records/recordLayer.ts';
import { updateRecurringTaskDoc } from '#core/records/recurringTaskDocs.ts';
import { updateTaskDoc } from '#core/records/taskDocs.ts';
import { RecurringTask } from '#core/schema/RecurringTask.ts';
import { RecurringTaskDateRecord } from '#core/schema/RecurringTaskDateRecord.ts';
import { materializeInTx, resolveTask } from '#tasks/resolveTask.ts';
import { runWrite } from '#tasks/runWrite.ts';
import { setUpTasks } from '#tasks/testing/setUpTasks.ts';
import { addSeries, shownOn, storedTasks } from '#tasks/testing/taskFixtures.ts';
import { deleteOneTask } from './changeTask.ts';
import { addDeleteDateToRecurringTaskDateRecord } from './dateRecords.ts';
import { deleteCurrentAndFollowingRecurringTasks } from './endSeries.ts';
import { createNextTaskAndNow } from './recurringEngine.ts';

const DAILY = { repeat: RepeatType.Daily };

const setup = setUpTasks('2025-03-07 00:00');

const store = (rule: RecurringTask, date: string) =>
  runWrite(() => materializeInTx({ recurringTaskId: rule._id, date }));

describeInZones(() => {
  test('a new series stores its first day and the three after it', () => {
    vi.setSystemTime(new Date(2025, 2, 7, 8));
    const { first, rule, master } = addSeries('2025-03-07 09:00', DAILY);
    expect(storedTasks()).toEqual([
      '2025-03-07 09:00',
      '2025-03-08 09:00',
      '2025-03-09 09:00',
      '2025-03-10 09:00',
    ]);
    expect(first).toMatchObject({ generatedAt: new Date(2025, 2, 7), generatedDateOnly: '2025-03-07' });
    expect(master).toMatchObject({ status: 9, recurringTaskId: rule._id });
    expect(rule).toMatchObject({ version: 2, originalTaskId: master._id, startDate: new Date(2025, 2, 7) });
    const marks = activeObjects(setup.realm, RecurringTaskDateRecord);
    expect(Array.from(marks, ({ type, dateOnly }) => `${type} ${dateOnly}`)).toEqual([
      'derive 2025-03-07',
      'derive 2025-03-08',
      'derive 2025-03-09',
      'derive 2025-03-10',
    ]);
  });

  test('a series that began some days back is stored from its beginning and from today on', () => {
    vi.setSystemTime(new Date(2025, 2, 12, 0, 30));
    addSeries('2025-03-07', DAILY);
    expect(storedTasks()).toEqual(['07', '08', '09', '10', '12', '13', '14'].map((day) => `2025-03-${day}`));
  });

  test('every day shows one task, stored or virtual, across the changes of the clocks', () => {
    vi.setSystemTime(new Date(2025, 0, 1));
    addSeries('2025-01-01 02:30', DAILY);
    addSeries('2025-01-01 00:00', DAILY);
    addSeries('2025-01-01', DAILY);
    const days = Array.from({ length: 365 }, (_, i) =>
      new Date(Date.UTC(2025, 0, 1 + i)).toISOString().slice(0, 10),
    );
    const shown = shownOn(days);
    expect(shown.filter((tasks) => tasks.length !== 3)).toEqual([]);
    expect(shown[200]?.[2]).toMatchObject({ isVirtual: true, isWhole: true, dateOnly: '2025-07-20' });
  });
});

test('a day is stored once: the same task again, and none after it was deleted', () => {
  vi.setSystemTime(new Date(2025, 2, 7));
  const { rule } = addSeries('2025-03-07 09:00', DAILY);
  const task = store(rule, '2025-03-20');
  expect(task).toMatchObject({ time: new Date(2025, 2, 20, 9), status: 1, repeat: RepeatType.Daily });
  expect(store(rule, '2025-03-20')).toBe(task);
  // Also when the user has moved it to another day.
  runWrite(() => updateTaskDoc(task!, { time: new Date(2025, 2, 25, 9) }));
  expect(store(rule, '2025-03-20')).toBe(task);
  expect(shownOn(['2025-03-20', '2025-03-25']).map((tasks) => tasks.length)).toEqual([0, 2]);
  runWrite(() => deleteOneTask(setup.realm, task!));
  expect(store(rule, '2025-03-20')).toBeNull();
  expect(resolveTask({ recurringTaskId: rule._id, date: '2025-03-20' })).toBeNull();
});

test('unfolding passes over deleted days and counts those that were stored before', () => {
  vi.setSystemTime(new Date(2025, 2, 7));
  const { rule } = addSeries('2025-03-07 09:00', DAILY);
  const stored = store(rule, '2025-03-13');
  runWrite(() => {
    deleteOneTask(setup.realm, stored!);
    addDeleteDateToRecurringTaskDateRecord(rule, new Date(2025, 2, 11));
    createNextTaskAndNow(setup.realm, store(rule, '2025-03-10')!);
  });
  expect(storedTasks().slice(3)).toEqual(['2025-03-10 09:00', '2025-03-12 09:00', '2025-03-14 09:00']);
});

test('nothing is stored after the end', () => {
  vi.setSystemTime(new Date(2025, 2, 7));
  addSeries('2025-03-07 09:00', DAILY, { endDate: new Date(2025, 2, 8) });
  expect(storedTasks()).toEqual(['2025-03-07 09:00', '2025-03-08 09:00']);
});

test('an occurrence is a copy of the master that orders and rings by its own day', () => {
  vi.setSystemTime(new Date(2025, 2, 7));
  const check = { subId: 'x', title: '热身', status: 2, createdAt: new Date(), updatedAt: new Date() };
  const { rule, master } = addSeries('2025-03-07', DAILY, {
    title: '游泳',
    level: 3,
    subTasks: [check],
    reminderConfig: { type: 2, data: 1, time: '20:15' },
  });
  const task = store(rule, '2025-03-20');
  expect(task).toMatchObject({
    title: '游泳',
    level: 3,
    dateOnly: '2025-03-20',
    sortTime: new Date(2025, 2, 20, 23, 59, 59, 999).getTime(),
    sortCreatedAt: master.createdAt!.getTime(),
    reminderConfig: { reminderDate: new Date(2025, 2, 19, 20, 15) },
  });
  expect(task?.subTasks[0]).toMatchObject({ title: '热身', status: 1 });
});

test('what was deleted for good is made anew under another id', () => {
  vi.setSystemTime(new Date(2025, 2, 7));
  const { rule } = addSeries('2025-03-07 09:00', DAILY);
  const before = store(rule, '2025-03-20');
  runWrite(() => {
    deleteCurrentAndFollowingRecurringTasks(setup.realm, rule, new Date(2025, 2, 16));
    updateRecurringTaskDoc(rule, { endDate: null, endDateOnly: null });
  });
  const after = store(rule, '2025-03-20');
  expect(after?._id).not.toBe(before?._id);
  expect(shownOn(['2025-03-20'])).toEqual([[after]]);
});
