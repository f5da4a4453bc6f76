import { expect, test, vi } from 'vitest';
import { describeInZones } from '#core/dates/zones/describeInZones.ts';
import { RepeatType } from '#core/dates/repeat/repeatInfo.ts';
import { materializeInTx } from '#tasks/resolveTask.ts';
import { runWrite } from '#tasks/runWrite.ts';
import { setUpTasks } from '#tasks/testing/setUpTasks.ts';
import { addSeries, shownOn, storedTasks } from '#tasks/testing/taskFixtures.ts';
import { updateTaskStatusPure } from './changeTask.ts';
import { RecurringService } from './RecurringService.ts';

const DAILY = { repeat: RepeatType.Daily };

const setup = setUpTasks('2025-03-07 00:00');

describeInZones(() => {
  test('everything until yesterday is finished in one go', () => {
    vi.setSystemTime(new Date(2025, 2, 7));
    const { first, rule } = addSeries('2025-03-07', DAILY);
    runWrite(() => updateTaskStatusPure(first, 3));
    vi.setSystemTime(new Date(2025, 2, 10, 23, 30));
    const result = RecurringService.finishUntilYesterday(rule._id);
    expect(storedTasks()).toEqual([
      '2025-03-07 status 3',
      '2025-03-08 status 2',
      '2025-03-09 status 2',
      '2025-03-10',
      '2025-03-11',
      '2025-03-12',
    ]);
    const finishedTaskIds = setup.events.map((event) => 'taskId' in event && event.taskId);
    expect(result).toEqual({ ok: true, data: { finishedTaskIds } });
    expect(setup.events).toMatchObject(Array(2).fill({ type: 'statusChanged', from: 1, to: 2, batch: true }));
    expect(rule.finishBeforeDate).toEqual(new Date(2025, 2, 9, 23, 59, 59, 999));
    expect(RecurringService.finishUntilYesterday(rule._id)).toMatchObject({ data: { finishedTaskIds: [] } });
  });
});

test('an occurrence stored later counts as finished up to that day', () => {
  vi.setSystemTime(new Date(2025, 2, 7));
  const { rule } = addSeries('2025-03-07', DAILY);
  vi.setSystemTime(new Date(2025, 2, 20));
  RecurringService.finishUntilYesterday(rule._id);
  const task = runWrite(() => materializeInTx({ recurringTaskId: rule._id, date: '2025-03-15' }));
  expect(task?.status).toBe(2);
});

test('a rule can go while its occurrences stay', () => {
  vi.setSystemTime(new Date(2025, 2, 7));
  const { first, rule, master } = addSeries('2025-03-07', DAILY);
  expect(RecurringService.deleteRuleKeepTasks(rule._id)).toMatchObject({ ok: true });
  expect([rule.docStatus, master.docStatus]).toEqual([99, 99]);
  expect(first.recurringTaskId).toBe(rule._id);
  expect(shownOn(['2025-03-10', '2025-03-11']).map((tasks) => tasks.length)).toEqual([1, 0]);
  const gone = { ok: false, code: 'NOT_FOUND', message: '周期任务不存在或已删除' };
  expect(RecurringService.deleteRuleKeepTasks(rule._id)).toEqual(gone);
  expect(RecurringService.finishUntilYesterday('no id')).toEqual(gone);
});
