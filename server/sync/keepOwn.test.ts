import { beforeEach, describe, expect, test } from 'vitest';
import { RepeatType } from '#core/dates/repeat/repeatInfo.ts';
import { toast } from '#core/ports.ts';
import { Task } from '#core/schema/Task.ts';
import { newObjectId } from '#platform/objectdb/objectId.ts';
import type { ObjectId } from '#platform/objectdb/schema.ts';
import { giveWay } from '#sync/records/giveWay.ts';
import { openTestRun } from '#sync/testing/openTestRun.ts';
import { uploadIntegratedData } from '#sync/upload/uploadIntegratedData.ts';
import { TaskService } from '#tasks/TaskService.ts';
import { isMaster } from '#tasks/taskStatus.ts';
import type { WireRecord } from '../storage/RecordStore.ts';
import { createServer, type Server } from '../createServer.ts';
import { at, SyncClient, task } from '../testing/SyncClient.ts';

const A = 'a'.repeat(24);
const RULE = 'b'.repeat(24);

const TICKED = { whole: Date.parse(at(1)), status: Date.parse(at(5)) };

/** What a device sends along that has changed a text of that time. */
const madeFrom = (second: number, text: string) => ({ [`${Date.parse(at(second)).toString(36)} 0`]: text });

let server: Server;
let creator: SyncClient;
let member: SyncClient;
let list: string;
let ownList: string;

const newClient = () => new SyncClient(server, server.backend.accounts.create());
const newList = ({ userId }: SyncClient) => server.backend.lists.create(userId, '清单');

beforeEach(async () => {
  server = createServer({ dataFolder: ':memory:', hasRateLimits: false });
  [creator, member] = [newClient(), newClient()];
  [list, ownList] = [newList(creator), newList(member)];
  server.backend.lists.setStatus(list, member.userId, 2);
  await creator.upload('TaskV1', task(A, 1, { categoryId: list, detail: '两斤' }));
  await member.download();
});

/** What the member sees of it all afterwards, outside the list that is lost. */
async function ownTasks(): Promise<WireRecord[]> {
  await member.download();
  return [...member.held.values()].filter(
    (record) =>
      'repeat' in record && 'level' in record && record.docStatus === 0 && record.categoryId !== list,
  );
}

describe.each([
  ['the list was deleted', () => [...server.backend.lists.close(server.backend.lists.find(list)!)]],
  ['the member was removed', () => server.backend.lists.setStatus(list, member.userId, 4)],
])('%s while one of its members was offline', (_, lose) => {
  beforeEach(() => lose());

  test.each<[string, WireRecord, object[]]>([
    ['a new task', task(RULE, 5, { categoryId: 'list' }), [{ _id: RULE, categoryId: null }]],
    [
      'words on a task of the others',
      task(A, 5, { categoryId: 'list', detail: '三斤' }),
      [{ title: A, detail: '三斤', categoryId: null }],
    ],
    ['a tick', task(A, 5, { categoryId: 'list', detail: '两斤', status: 2, changeTimes: TICKED }), []],
    ['a deletion', task(A, 5, { categoryId: 'list', detail: '三斤', docStatus: 99 }), []],
    ['a task taken into the inbox', task(A, 5, { detail: '两斤' }), [{ title: A, categoryId: null }]],
    [
      'a task taken into another list',
      task(A, 5, { categoryId: 'ownList', detail: '两斤' }),
      [{ title: A, categoryId: 'ownList' }],
    ],
  ])('%s', async (_what, sent, expected) => {
    const names: Record<string, string> = { list, ownList };
    const inPlace = <R extends object>(record: R): R =>
      'categoryId' in record && typeof record.categoryId === 'string'
        ? { ...record, categoryId: names[record.categoryId] }
        : record;
    const answer = await member.upload('TaskV1', inPlace(sent));
    expect(await ownTasks()).toMatchObject(expected.map(inPlace));
    expect(answer).toHaveProperty('needsRefresh', expected.length > 0);
    // The answer got lost, and the device asks again.
    await member.upload('TaskV1', inPlace(sent));
    expect(await ownTasks()).toHaveLength(expected.length);
  });

  test('what one device had sent and another one writes only now stand on one task', async () => {
    toast.fill({ info() {}, error() {}, success() {} });
    const item = { subId: 's', title: '嫩的', status: 1, createdAt: at(0), updatedAt: at(0) };
    const words = { categoryId: list, subTasks: [item] };
    await member.upload('TaskV1', task(A, 5, { ...words, detail: '三斤' }));

    const device = await openTestRun(member.userId as ObjectId);
    device.answer = async (body, path) => (await member.call(path, body)).data;
    const open = device.create(Task, { _id: A, title: A, level: 0, repeat: 0, ...words, detail: '两斤' });
    device.database.write(() => giveWay(open));
    const { data } = TaskService.replaceDeleted(open) as { data: Task };
    TaskService.update({ id: data._id }, { title: '羊肉' });
    await uploadIntegratedData(device);
    expect(await ownTasks()).toMatchObject([
      { title: '羊肉', detail: '三斤', categoryId: null, subTasks: [{ title: '嫩的' }] },
    ]);
  });

  test('what several devices wrote stands on one task, and what others wrote there replaces none of it', async () => {
    const { records } = server.backend;
    const write = (second: number, detail: string, more: object) =>
      member.upload('TaskV1', task(A, second, { categoryId: list, detail, ...more }));
    records.put('TaskV1', { ...records.get('TaskV1', A)!, detail: '三斤', updatedAt: at(6) });
    await write(5, '两斤、葱', { madeFrom: madeFrom(1, '两斤') });
    const changeTimes = { whole: Date.parse(at(6)), title: Date.parse(at(7)) };
    await write(7, '三斤', { title: '羊肉', changeTimes });
    await write(8, '三斤、姜', { title: '羊肉', madeFrom: madeFrom(6, '三斤') });
    expect(await ownTasks()).toMatchObject([{ title: '羊肉', detail: '两斤、葱、三斤、姜' }]);
  });

  test.each([true, false])('a series that was taken out stays one (rule known: %s)', async (isKnown) => {
    const series = { recurringTaskId: RULE, repeat: 1, status: 9 };
    const stamps = { createdAt: at(0), updatedAt: at(5) };
    const rule = { _id: RULE, task: A, repeat: 1, startDate: at(0), version: 2, ...stamps };
    const { records } = server.backend;
    if (isKnown) records.put('RecurringTaskV1', { ...rule, categoryId: list, updatedAt: at(1) });
    await member.upload('TaskV1', task(A, 5, series));
    await member.upload('RecurringTaskV1', { ...rule, categoryId: null });
    const [master] = await ownTasks();
    expect(records.list(member.userId, 'RecurringTaskV1')).toMatchObject([
      { _id: master!.recurringTaskId, task: master!._id, repeat: 1 },
    ]);
  });

  test('a rule whose series stays in the list stays out of the inbox', async () => {
    const rule = { _id: RULE, task: A, repeat: 1, startDate: at(0), categoryId: list, updatedAt: at(5) };
    const answer = await member.upload('RecurringTaskV1', rule);
    expect(answer).toMatchObject({ failedItems: [{ id: RULE, lostAccess: true }] });
    expect(server.backend.records.find('RecurringTaskV1', RULE)).toBeNull();
  });
});

describe.each([
  ['a task', A, {}],
  ['a day of its series', 'd'.repeat(24), { recurringTaskId: RULE, generatedDateOnly: '2025-03-08' }],
])('a removed member who guesses what %s says now', (_, id, day) => {
  test.each([
    ['right', '离职', '交钥匙'],
    ['wrong', '搬家', '退押金'],
  ])('is answered alike: %s', async (_guess, title, detail) => {
    const { records, lists } = server.backend;
    lists.setStatus(list, member.userId, 4);
    const rule = { _id: RULE, task: A, repeat: 1, startDate: at(0), categoryId: list, updatedAt: at(1) };
    records.put('RecurringTaskV1', { ...rule, createdBy: creator.userId });
    await creator.upload('TaskV1', task(A, 5, { categoryId: list, title: '离职', detail: '交钥匙' }));

    const guess = task(id, 6, { ...day, categoryId: list, title, detail });
    expect(await member.upload('TaskV1', guess)).toEqual({
      failedItems: [{ id, lostAccess: true }],
      needsRefresh: true,
      isKeptInInbox: true,
    });
    expect(await ownTasks()).toMatchObject([{ title, detail, categoryId: null }]);
  });
});

test('the device keeps what is too long for the copy in the inbox', async () => {
  server.backend.lists.setStatus(list, member.userId, 4);
  const write = (second: number, detail: string) => {
    const times = Array.from({ length: 9000 }, (_, part) => [`${part} ${second}`, 1]);
    const words = { categoryId: list, detail, changeTimes: Object.fromEntries(times) };
    return member.upload('TaskV1', task(A, second, words));
  };
  expect((await write(5, '三斤')).failedItems).toEqual([{ id: A, lostAccess: true }]);
  expect((await write(4, '四斤')).failedItems).toEqual([{ id: A, refused: 'tooLong' }]);
});

test('what lies in a list that nobody knows comes to the inbox, once', async () => {
  const { records } = server.backend;
  const stray = task(RULE, 5, { categoryId: 'c'.repeat(24), createdBy: member.userId });
  records.put('TaskV1', stray);
  await member.upload('TaskV1', stray);
  const [moved] = await ownTasks();
  expect(moved).toMatchObject({ _id: RULE, categoryId: null });
  await member.upload('TaskV1', moved!);
  expect(await ownTasks()).toEqual([moved]);
});

test('a day of a lost series is kept for its words alone', async () => {
  const series = { recurringTaskId: RULE, repeat: 1, categoryId: list };
  const { records, lists } = server.backend;
  await creator.upload('TaskV1', task(A, 1, { ...series, status: 9, title: '晨跑', detail: '' }));
  const rule = { _id: RULE, task: A, repeat: 1, startDate: at(0), categoryId: list, updatedAt: at(1) };
  records.put('RecurringTaskV1', { ...rule, createdBy: creator.userId });
  lists.setStatus(list, member.userId, 4);
  const day = (id: string, more: object) => {
    const times = {
      updatedAt: at(5),
      changeTimes: { whole: 0, detail: Date.parse(at(5)), status: Date.parse(at(5)) },
    };
    return task(id, 5, { ...series, generatedDateOnly: '2025-03-08', title: '晨跑', ...times, ...more });
  };
  await member.upload(
    'TaskV1',
    day('c'.repeat(24), { status: 2 }),
    day('d'.repeat(24), { detail: '十公里' }),
  );
  expect(await ownTasks()).toMatchObject([
    {
      title: '晨跑',
      detail: '十公里',
      repeat: 0,
      recurringTaskId: null,
      generatedDateOnly: null,
      categoryId: null,
    },
  ]);
});

test.each<[what: string, change: (id: string) => unknown]>([
  ['a new title', (id) => TaskService.update({ id }, { title: '早跑' })],
  ['a new description', (id) => TaskService.update({ id }, { detail: '五公里' })],
  ['a check item', (id) => TaskService.addSubTask({ id }, '拉伸')],
])('%s of a series in a lost list is kept once, not with each of its days', async (_, change) => {
  toast.fill({ info() {}, error() {}, success() {} });
  const device = await openTestRun(member.userId as ObjectId);
  device.answer = async (body, path) => (await member.call(path, body)).data;
  const first = { title: '晨跑', detail: '三公里', level: 0, time: new Date(), categoryId: list };
  TaskService.create({ task: { _id: newObjectId(), ...first, repeat: RepeatType.Daily } });
  await uploadIntegratedData(device);
  const tasks = device.database.objects(Task).items;
  expect(tasks.length).toBeGreaterThan(2);

  server.backend.lists.setStatus(list, member.userId, 4);
  change(tasks.find(isMaster)!._id);
  await uploadIntegratedData(device);
  expect(await ownTasks()).toHaveLength(1);
});
