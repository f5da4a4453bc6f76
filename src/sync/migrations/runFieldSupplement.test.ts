import { beforeEach, expect, test, vi } from 'vitest';
import { Note } from '#core/schema/Note.ts';
import { Preference } from '#core/schema/Preference.ts';
import { RecurringTask } from '#core/schema/RecurringTask.ts';
import { RecurringTaskDateRecord } from '#core/schema/RecurringTaskDateRecord.ts';
import { Task } from '#core/schema/Task.ts';
import { Theme } from '#core/schema/Theme.ts';
import { newObjectId } from '#platform/objectdb/objectId.ts';
import type { AnyModel } from '#platform/objectdb/schema.ts';
import { openTestRun, type TestRun } from '#sync/testing/openTestRun.ts';
import { runFieldSupplement } from './runFieldSupplement.ts';

/** Days of a series that was made in Tokyo, where they begin at 15:00 UTC of the day before. */
const day = (number: number) => new Date(Date.UTC(2025, 2, number - 1, 15));
const at = (number: number, hours: number, minutes: number) =>
  new Date(day(number).getTime() + (hours * 60 + minutes) * 60_000);
const endOf = (number: number) => new Date(day(number + 1).getTime() - 1);

let run: TestRun;
const upload = vi.fn(async () => {});

beforeEach(async () => {
  upload.mockClear();
  vi.spyOn(console, 'warn').mockImplementation(() => {});
  run = await openTestRun();
});

/** As after a sync: everything is on the server. */
async function supplement(): Promise<void> {
  run.database.write(() => {
    for (const model of [Task, Note, RecurringTask, RecurringTaskDateRecord]) {
      for (const record of run.database.objects<AnyModel>(model).items) record.syncInfo = { status: 1 };
    }
  });
  await runFieldSupplement(run, upload);
}
const createMaster = (data: object = {}) =>
  run.create(Task, { title: 'a', repeat: 1, level: 0, status: 9, timezone: 'Asia/Tokyo', ...data });

test('a second run finds nothing to write, nor to upload', async () => {
  const task = run.create(Task, { title: 'a', repeat: 0, level: 0 });
  const { updatedAt } = task;
  // Its day can't be told, today or ever.
  run.create(Task, {
    title: 'b',
    repeat: 0,
    level: 0,
    timezone: 'Asia/Tokyo',
    isWhole: true,
    generatedAt: day(7),
  });
  await supplement();
  await supplement();
  expect(upload).toHaveBeenCalledOnce();
  expect(task.timezone).not.toBeNull();
  // Nor does what was filled in beat an edit that was made elsewhere in the meantime.
  expect(task.updatedAt).toEqual(updatedAt);
});

test('days of a version 1 rule become records, one for each day', async () => {
  const recurringTaskId = newObjectId();
  const task = createMaster({ recurringTaskId, time: at(1, 9, 30), categoryId: 'list' });
  const rule = run.create(RecurringTask, {
    _id: recurringTaskId,
    task,
    repeat: 1,
    startDate: day(1),
    deriveDate: [day(1), day(2)],
    deleteDate: [day(2), day(3)],
    ignoreDate: [day(9)],
  });
  run.create(Task, {
    title: 'a',
    repeat: 0,
    level: 0,
    recurringTaskId,
    generatedAt: day(2),
    time: at(2, 18, 0),
  });
  run.create(RecurringTaskDateRecord, { recurringTaskId, task, date: day(3), type: 'delete' });
  await supplement();

  expect(rule).toMatchObject({ version: 2, ignoreDate: [], deriveDate: [], deleteDate: [] });
  const records = run.database.objects(RecurringTaskDateRecord).sorted('date').items;
  expect(records.map(({ type, dateOnly, derivedTime }) => [type, dateOnly, derivedTime])).toEqual([
    ['derive', '2025-03-01', at(1, 9, 30)],
    // Its occurrence was moved to another time.
    ['derive', '2025-03-02', at(2, 18, 0)],
    ['delete', '2025-03-03', at(3, 9, 30)],
  ]);
  expect(records[0]).toMatchObject({ categoryId: 'list', task, createdBy: run.user });
});

test('the zone and the days of older tasks are read from their dates', async () => {
  const whole = run.create(Task, { title: 'a', repeat: 0, level: 0, isWhole: true, time: endOf(7) });
  const recurringTaskId = newObjectId();
  const occurrence = run.create(Task, {
    title: 'a',
    repeat: 0,
    level: 0,
    recurringTaskId,
    generatedAt: day(8),
  });
  const master = createMaster({ recurringTaskId, time: at(1, 9, 30), timezone: null });
  const rule = run.create(RecurringTask, {
    task: master,
    repeat: 1,
    startDate: day(1),
    endDate: endOf(9),
    version: 2,
  });
  await supplement();
  expect(whole).toMatchObject({ timezone: 'Asia/Tokyo', dateOnly: '2025-03-07' });
  expect(occurrence).toMatchObject({ timezone: 'Asia/Tokyo', generatedDateOnly: '2025-03-08' });
  expect(master.timezone).toBe('Asia/Tokyo');
  expect(rule.endDateOnly).toBe('2025-03-09');
});

test('a journal entry gets its day, and its former picture as the first one, until the user removes it', async () => {
  const entry = { title: '', content: '', rating: 0, startDate: day(3), attachment: ['b'] };
  const note = run.create(Note, { ...entry, imgUrl: 'a' });
  const other = run.create(Note, { ...entry, imgUrl: 'b' });
  await supplement();
  expect(note).toMatchObject({ startDateString: '2025-03-03', attachment: ['a', 'b'] });
  expect(other.attachment).toEqual(['b']);

  run.database.write(() => {
    for (const changed of [note, other]) changed.attachment = [];
  });
  await supplement();
  expect([note.attachment, other.attachment]).toEqual([[], []]);
});

test('rules and records without a task go; those whose task is on its way stay', async () => {
  const rule = { repeat: 1, startDate: day(1), deriveDate: [day(1)] };
  run.create(RecurringTask, rule);
  run.create(RecurringTaskDateRecord, { recurringTaskId: 'x', date: day(1), type: 'derive' });
  const waiting = run.create(RecurringTask, { ...rule, task: newObjectId() });
  await supplement();
  expect(run.database.objects(RecurringTask).items).toEqual([waiting]);
  expect(run.database.objects(RecurringTaskDateRecord)).toHaveLength(0);
  expect(waiting).toMatchObject({ version: null, deriveDate: [day(1)] });
});

test.each([
  ['light', 'dark'],
  [null, 'dark'],
  ['auto', 'auto'],
])('a dark theme in the light slot moves; the mode %s becomes %s', async (before, after) => {
  const dark = run.create(Theme, { type: 'pure', isDark: true, orderPriority: 0 });
  run.create(Theme, { type: 'pure', orderPriority: 2 });
  const light = run.create(Theme, { type: 'pure', isDark: false, orderPriority: 1 });
  const preference = run.create(Preference, { createdBy: run.user, themeId: dark._id, themeMode: before });
  await supplement();
  expect(preference).toMatchObject({ themeId: light._id, darkThemeId: dark._id, themeMode: after });
  expect(upload).toHaveBeenCalledOnce();
});

test('a record that fails is named in one report, the others are completed', async () => {
  // The last day that a date can hold has no clock time after its midnight.
  createMaster({ recurringTaskId: 'x', time: endOf(1) });
  const good = run.create(Task, { title: 'a', repeat: 0, level: 0, isWhole: true, time: endOf(7) });
  const bad = run.create(RecurringTaskDateRecord, {
    recurringTaskId: 'x',
    task: newObjectId(),
    date: new Date(8_640_000_000_000_000),
    type: 'derive',
  });
  await supplement();
  expect(good.dateOnly).toBe('2025-03-07');
  expect(run.failures).toEqual([
    [
      '数据迁移部分失败（1 条错误）',
      {
        migrationCounts: expect.objectContaining({ task: 1, record: 1, v1ToV2Records: 0 }),
        errors: [expect.stringContaining(`Record:${bad._id}:`)],
      },
    ],
  ]);
});
