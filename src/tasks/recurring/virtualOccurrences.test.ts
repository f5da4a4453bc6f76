import { expect, test, vi } from 'vitest';
import { describeInZones } from '#core/dates/zones/describeInZones.ts';
import { RepeatType } from '#core/dates/repeat/repeatInfo.ts';
import { deleteModel } from '#core/records/recordLayer.ts';
import { updateRecurringTaskDoc } from '#core/records/recurringTaskDocs.ts';
import { toJSONPure } from '#core/records/plainData.ts';
import { materializeInTx, resolveTask } from '#tasks/resolveTask.ts';
import { runWrite } from '#tasks/runWrite.ts';
import { toTaskRef } from '#tasks/TaskRef.ts';
import { setUpTasks } from '#tasks/testing/setUpTasks.ts';
import { addSeries, shownOn } from '#tasks/testing/taskFixtures.ts';
import { addDeleteDateToRecurringTaskDateRecord } from './dateRecords.ts';
import { getTasksForRecurringTaskInRange } from './virtualOccurrences.ts';

const DAILY = { repeat: RepeatType.Daily };
setUpTasks('2025-03-07 08:00');

const atHalfPast8 = (day: number) => new Date(2025, 2, day, 8, 30);
const endOf = (day: number) => new Date(2025, 2, day, 23, 59, 59, 999);

describeInZones(() => {
  test('occurrences are plain copies of the master on their own days', () => {
    vi.setSystemTime(new Date(2025, 2, 7, 8));
    const wholeDay = addSeries('2025-03-07', DAILY, { title: '全天' });
    const timed = addSeries('2025-03-07 08:30', DAILY, { title: '八点半' });
    runWrite(() => updateRecurringTaskDoc(wholeDay.rule, { finishBeforeDateOnly: '2025-03-30' }));
    const days = ['2025-03-30', '2025-03-31'];
    const shared = { isVirtual: true, sortRank: null };
    const row = (time: Date, fields: object) => ({
      ...shared,
      time: time.toISOString(),
      sortTime: time.getTime(),
      ...fields,
    });
    const ofWhole = { _id: wholeDay.master._id, recurringTaskId: wholeDay.rule._id };
    const ofTimed = { _id: timed.master._id, status: 1, dateOnly: null };
    const shown = shownOn(days);
    expect(shown).toMatchObject([
      [row(atHalfPast8(30), ofTimed), row(endOf(30), { ...ofWhole, status: 2, dateOnly: days[0] })],
      [row(atHalfPast8(31), ofTimed), row(endOf(31), { ...ofWhole, status: 1, dateOnly: days[1] })],
    ]);
    expect(toJSONPure(shown)).toEqual(shown);
    expect(toTaskRef(shown[1]![0]!)).toEqual({ recurringTaskId: timed.rule._id, date: days[1] });
  });
});

test('abroad, a timed series keeps the clock time of its own zone when the clocks change there', () => {
  vi.stubEnv('TZ', 'America/New_York');
  vi.setSystemTime('2025-02-10T12:00Z');
  const { rule } = addSeries('2025-02-10 20:00', DAILY);
  vi.stubEnv('TZ', 'Asia/Shanghai');
  const days = ['2025-03-09', '2025-03-10', '2025-07-20'];
  const at8pmThere = ['2025-03-09T01:00Z', '2025-03-10T00:00Z', '2025-07-20T00:00Z'].map(
    (time) => new Date(time),
  );
  expect(shownOn(days).map(([task]) => new Date(task!.time!))).toEqual(at8pmThere);
  const stored = runWrite(() => days.map((date) => materializeInTx({ recurringTaskId: rule._id, date })));
  expect(stored.map((task) => task?.time)).toEqual(at8pmThere);
  vi.unstubAllEnvs();
});

test('a deleted day and a deleted master show nothing', () => {
  const { rule, master } = addSeries('2025-03-07 09:00', DAILY);
  runWrite(() => addDeleteDateToRecurringTaskDateRecord(rule, new Date(2025, 2, 20)));
  expect(shownOn(['2025-03-20', '2025-03-21']).map((tasks) => tasks.length)).toEqual([0, 1]);
  runWrite(() => deleteModel(master));
  expect(shownOn(['2025-03-21'])).toEqual([[]]);
  expect(resolveTask({ recurringTaskId: rule._id, date: '2025-03-21' })).toBeNull();
});

test('a rule from before version 2 leaves out the days of its own list', () => {
  const { rule } = addSeries('2025-03-07 09:00', DAILY);
  runWrite(() => updateRecurringTaskDoc(rule, { version: 1, ignoreDate: [new Date(2025, 2, 20)] }));
  expect(shownOn(['2025-03-20', '2025-03-21']).map((tasks) => tasks.length)).toEqual([0, 1]);
});

test('the calendar of one series shows each of its days once', () => {
  const { first, rule } = addSeries('2025-03-07 09:00', { repeat: RepeatType.Weekly });
  const deleted = new Date(2025, 3, 11);
  runWrite(() => addDeleteDateToRecurringTaskDateRecord(rule, deleted));
  const year = getTasksForRecurringTaskInRange(rule, [first], new Date(2025, 0, 1), new Date(2025, 3, 25));
  expect([...year.keys()]).toEqual(['2025-03-07', '2025-04-04', '2025-04-18', '2025-04-25']);
  expect(year.get('2025-03-07')).toBe(first);
});

test('a reference leads to the stored task or to the occurrence of the day', () => {
  const { first, rule } = addSeries('2025-03-07 09:00', { repeat: RepeatType.Weekly });
  const on = (date: string) => resolveTask({ recurringTaskId: rule._id, date });
  expect(on('2025-03-07')).toEqual({ kind: 'entity', task: first });
  expect(on('2025-04-11')).toMatchObject({ kind: 'virtual', task: { isVirtual: true } });
  expect(on('2025-04-12')).toBeNull();
  expect(resolveTask({ id: 'no id' })).toBeNull();
  expect(() => materializeInTx({ id: first._id })).toThrow('materializeInTx 必须在事务内调用');
});
