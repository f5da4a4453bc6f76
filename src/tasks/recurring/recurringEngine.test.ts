import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest';
import { describeInZones } from '#core/dates/describeInZones.ts';
import { RepeatType } from '#core/dates/repeatType.ts';
import { activeObjects } from '#core/records/activeObjects.ts';
import { SharedCommon } from '#core/records/SharedCommon.ts';
import { RecurringTask } from '#core/schema/RecurringTask.ts';
import { RecurringTaskDateRecord } from '#core/schema/RecurringTaskDateRecord.ts';
import { Task } from '#core/schema/Task.ts';
import { openTestRealm, type TestRealm } from '#core/testing/openTestRealm.ts';
import { newObjectId } from '#platform/objectdb/objectId.ts';
import { taskNotificationPort } from '../reminders/taskNotificationPort.ts';
import { materializeInTx, resolveTask } from '../resolveTask.ts';
import { runWrite } from '../runWrite.ts';
import { addSeries, shownOn, storedTasks } from '../testing/taskFixtures.ts';
import { deleteOneTask } from './changeTask.ts';
import { addDeleteDateToRecurringTaskDateRecord } from './dateRecords.ts';
import { createNextTaskAndNow, createTaskFromMaster } from './recurringEngine.ts';

const DAILY = { repeat: RepeatType.Daily };

let setup: TestRealm;
beforeEach(async () => {
  vi.useFakeTimers({ toFake: ['Date'] });
  taskNotificationPort.fill({ update: () => Promise.resolve(''), cleanById: () => Promise.resolve() });
  setup = await openTestRealm();
});
afterEach(() => vi.useRealTimers());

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
});
