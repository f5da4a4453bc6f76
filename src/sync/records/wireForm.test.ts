import { beforeEach, expect, test, vi } from 'vitest';
import { Anniversary } from '#core/schema/Anniversary.ts';
import { Note } from '#core/schema/Note.ts';
import { Tag } from '#core/schema/Tag.ts';
import { Task } from '#core/schema/Task.ts';
import { TaskCategory } from '#core/schema/TaskCategory.ts';
import type { AnyModel } from '#platform/objectdb/schema.ts';
import { processDownloadedModelData } from '#sync/download/processDownloadedModelData.ts';
import { serializeBySchema, type WireRecord } from './serializeBySchema.ts';
import type { SyncedRecord } from './SyncedRecord.ts';
import { openTestRun, type TestRun } from '#sync/testing/openTestRun.ts';

const ID = '65a000000000000000000001';
const ABSENT = '65a000000000000000000002';
const NOON = '2025-03-07T12:00:00.000Z';
const stamps = { createdAt: NOON, updatedAt: NOON };

let run: TestRun;
beforeEach(async () => {
  run = await openTestRun();
});

const receive = (model: AnyModel, record: WireRecord) =>
  run.database.write(() =>
    processDownloadedModelData(run.database, model.modelName, [{ _id: ID, ...record }]),
  );
const send = (model: AnyModel) =>
  serializeBySchema(run.database.find(model, ID) as SyncedRecord, model, run.database);

test('a task travels unchanged, with links to records that are not here yet', () => {
  const task = {
    ...stamps,
    title: '买菜',
    repeat: 0,
    level: 1,
    status: 2,
    time: NOON,
    tag: ABSENT,
    createdBy: run.userId,
    updatedBy: null,
    subTasks: [{ subId: 'a', title: '鸡蛋', status: 1, createdAt: NOON, updatedAt: NOON }],
    reminderConfig: { type: 1, reminderDate: NOON },
    attachment: ['https://a/b.jpg'],
    sortRank: 0.5,
    isWhole: false,
    docStatus: 0,
  };
  receive(Task, task);
  const stored = run.database.find(Task, ID)!;
  expect(stored.tag).toBeNull();
  expect(stored.reminderConfig.reminderDate).toEqual(new Date(NOON));
  expect(stored.subTasks[0]!.createdAt).toEqual(new Date(NOON));
  expect(stored.syncInfo).toEqual({ status: 1, failureCount: 0, retryTime: null });

  const sent = send(Task);
  expect(sent).toMatchObject({ _id: ID, ...task });
  expect(sent).toMatchObject({ detail: null, softDeletedAt: null });
  expect(sent).not.toHaveProperty('syncInfo');
});

test('a day text that names no day gives way to the time', () => {
  const task = { ...stamps, title: '买菜', repeat: 0, level: 0, isWhole: true, time: NOON };
  receive(Task, { ...task, dateOnly: 'garbage', generatedDateOnly: '2025-03-07' });
  expect(run.database.find(Task, ID)).toMatchObject({ dateOnly: null, generatedDateOnly: '2025-03-07' });
});

test('only the read mark of a review is sent, all of it is received', () => {
  const note = { ...stamps, title: '', content: '', rating: 1, startDate: NOON };
  receive(Note, { ...note, aiSummary: { opening: '好' }, aiHasRead: true, aiStatus: 2 });
  expect(run.database.find(Note, ID)!.aiSummary).toEqual({ opening: '好' });
  expect(Object.keys(send(Note)).filter((name) => name.startsWith('ai'))).toEqual(['aiHasRead']);
});

test('a review that the server has lost stays on the device until there is a newer one', () => {
  const note = { ...stamps, title: '', content: '', rating: 1, startDate: NOON };
  const old = { aiSummary: { body: '旧' }, aiGeneratedAt: NOON };
  receive(Note, { ...note, ...old, aiGenerateCount: 2, aiHasRead: true });
  receive(Note, { ...note, content: '晴', aiSummary: {}, aiGenerateCount: null, aiHasRead: null });
  const kept = { content: '晴', aiSummary: { body: '旧' }, aiGenerateCount: 2, aiHasRead: true };
  expect(run.database.find(Note, ID)).toMatchObject(kept);
  const newer = { aiSummary: { body: '新' }, aiGenerateCount: 1 };
  receive(Note, { ...note, ...newer, aiGeneratedAt: '2025-03-08T12:00:00.000Z' });
  expect(run.database.find(Note, ID)).toMatchObject(newer);
});

test('a list keeps its former members to itself', () => {
  receive(TaskCategory, { ...stamps, title: '家', items: [ABSENT], subCategory: [ABSENT] });
  expect(run.database.linkIds(run.database.find(TaskCategory, ID)!, 'items')).toEqual([]);
  expect(send(TaskCategory)).not.toHaveProperty('items');
  expect(send(TaskCategory)).not.toHaveProperty('subCategory');
});

test('a missing property stays, null clears, texts become what the property holds', () => {
  receive(Anniversary, {
    title: '生日',
    date: NOON,
    repeat: '2',
    isLunar: 1,
    reminderConfig: { reminderDate: NOON },
  });
  receive(Anniversary, { repeat: null, unknown: 1 });
  expect(run.database.find(Anniversary, ID)).toMatchObject({
    title: '生日',
    repeat: null,
    isLunar: true,
    reminderConfig: { reminderDate: NOON },
  });
});

test.each([
  [{ createdBy: 'x' }, 'createdBy', Tag],
  [{ createdAt: 'soon' }, 'createdAt', Tag],
  [{ docStatus: 'many' }, 'docStatus', Tag],
  [{ _id: 'short' }, '_id', Tag],
  [{ reminderConfig: { reminderDate: 'soon' } }, 'reminderConfig', Task],
])('%j is refused as a whole', (fault, field, model) => {
  vi.spyOn(console, 'error').mockImplementation(() => {});
  const record = { ...stamps, title: 'a', color: 'b', repeat: 0, level: 0, ...fault };
  const message = `Model: ${model.modelName} - Error deserializing field ${field}: `;
  expect(() => receive(model, record)).toThrow(message);
  expect(run.database.objects(model as AnyModel)).toHaveLength(0);
});

test.each([
  ['later', { updatedAt: '2025-03-07T12:00:00.001Z' }, 0, true],
  ['at the same time', {}, 0, true],
  ['earlier', { updatedAt: '2025-03-07T11:59:59.999Z' }, 0, false],
  ['earlier but deleted for good', { updatedAt: '2020-01-01T00:00:00.000Z', docStatus: 100 }, 0, true],
  ['later than a hard deletion here', { updatedAt: '2030-01-01T00:00:00.000Z', docStatus: 0 }, 100, false],
  ['without a time', { updatedAt: undefined }, 0, true],
])('a version that changed %s', (_, changes, docStatus, wins) => {
  receive(Tag, { ...stamps, title: 'here', color: 'b', docStatus });
  const tag = run.database.find(Tag, ID)!;
  run.database.write(() => (tag.syncInfo = { status: 0 }));
  receive(Tag, { ...stamps, title: 'there', ...changes });
  expect(tag.title).toBe(wins ? 'there' : 'here');
  expect(tag.syncInfo.status).toBe(wins ? 1 : 0);
});
