// Two devices of an account change the same record before they hear of each other.
import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest';
import { beginJournal, deleteNoteDoc, updateNoteDoc } from '#core/records/journalDocs.ts';
import { activeObjects, type Changes, updateModel } from '#core/records/recordLayer.ts';
import { Note } from '#core/schema/Note.ts';
import { Preference } from '#core/schema/Preference.ts';
import { Task } from '#core/schema/Task.ts';
import { SharedCommon } from '#core/shared/SharedCommon.ts';
import type { ObjectId } from '#platform/objectdb/schema.ts';
import { downloadIntegratedData } from '#sync/download/downloadIntegratedData.ts';
import { openTestRun, type TestRun } from '#sync/testing/openTestRun.ts';
import { uploadIntegratedData } from '#sync/upload/uploadIntegratedData.ts';
import { createServer } from '../createServer.ts';
import { Chance } from '../syncModel/Chance.ts';
import { callServer } from '../testing/callServer.ts';

const MINUTE = 60_000;
const NOON = new Date('2025-03-07T04:00:00Z');
const EVENING = new Date('2025-03-07T11:00:00Z');

const item = (subId: string, status = 1) => ({
  subId,
  title: subId,
  status,
  createdAt: NOON,
  updatedAt: NOON,
});
const BEFORE = {
  _id: 'a'.repeat(24),
  title: '买菜',
  level: 0,
  repeat: 0,
  time: NOON,
  subTasks: [item('鸡蛋'), item('牛奶')],
  attachment: ['a.jpg', 'b.jpg'],
};

let devices: TestRun[];

beforeEach(async () => {
  vi.useFakeTimers({ now: NOON, toFake: ['Date'] });
  const server = createServer({ dataFolder: ':memory:', hasRateLimits: false, clock: () => Date.now() });
  const account = server.backend.accounts.create() as ObjectId;
  const token = server.backend.tokens.issue({ account, expiresAt: Number.MAX_SAFE_INTEGER, viewing: false });
  devices = await Promise.all([0, 1, 2].map(() => openTestRun(account)));
  for (const device of devices) {
    device.answer = async (body, path) => (await callServer(server, `v3/${path}`, body, token)).data;
  }
  // Written by the one that was opened last.
  devices.at(-1)!.create(Task, BEFORE);
  await synchronise(...devices.toReversed());
});
afterEach(() => vi.useRealTimers());

const taskOn = (device: TestRun) => device.database.find(Task, BEFORE._id)!;
const settingsOn = (device: TestRun) => device.database.objects(Preference).items[0]!;

function change(device: TestRun, changes: Changes<Task>): void {
  vi.advanceTimersByTime(MINUTE);
  device.database.write(() => updateModel(taskOn(device), changes));
}

/** One after the other, as a full sync does it. */
async function synchronise(...devices: TestRun[]): Promise<void> {
  for (const device of devices) {
    await uploadIntegratedData(device);
    await downloadIntegratedData(device);
  }
}

/** The server's clock is right. */
async function uploadAt(time: Date, device: TestRun): Promise<void> {
  vi.setSystemTime(time);
  await uploadIntegratedData(device);
}

const UNTOUCHED = { title: '买菜', level: 0, time: NOON, attachment: ['a.jpg', 'b.jpg'] };

describe.each([
  ['the earlier change goes up first', [0, 1]],
  ['the later change goes up first', [1, 0]],
])('%s', (_, order) => {
  test.each<[story: string, earlier: Changes<Task>, later: Changes<Task>, expected: object]>([
    [
      'one moves it, the other has ticked it on its day',
      { status: 2 },
      { time: EVENING, sortRank: 3 },
      { status: 2, time: NOON, sortRank: null },
    ],
    [
      'one renames it, the other ticks it',
      { title: '买水果' },
      { status: 2 },
      { title: '买水果', status: 2 },
    ],
    ['both rename it', { title: '买水果' }, { title: '买鱼' }, { title: '买鱼' }],
    [
      'one adds a picture, the other deletes one',
      { attachment: ['a.jpg', 'b.jpg', 'c.jpg'] },
      { attachment: ['b.jpg'] },
      { attachment: ['b.jpg', 'c.jpg'] },
    ],
    [
      'one ticks an item, the other adds one',
      { subTasks: [item('鸡蛋', 2), item('牛奶')] },
      { subTasks: [item('鸡蛋'), item('牛奶'), item('面包')] },
      { subTasks: [item('鸡蛋', 2), item('牛奶'), item('面包')] },
    ],
    [
      'one lets it repeat, the other moves it: it stays in its series',
      { time: EVENING, repeat: 1 },
      { time: new Date('2025-03-09T04:00:00Z') },
      { time: new Date('2025-03-09T04:00:00Z'), repeat: 1 },
    ],
    [
      'one renames an item, the other ticks it',
      { subTasks: [{ ...item('鸡蛋'), title: '十个鸡蛋' }, item('牛奶')] },
      { subTasks: [item('鸡蛋', 2), item('牛奶')] },
      { subTasks: [{ ...item('鸡蛋', 2), title: '十个鸡蛋' }, item('牛奶')] },
    ],
    [
      'one ticks an item, the other renames it',
      { subTasks: [item('鸡蛋', 2), item('牛奶')] },
      { subTasks: [{ ...item('鸡蛋'), title: '十个鸡蛋' }, item('牛奶')] },
      { subTasks: [{ ...item('鸡蛋', 2), title: '十个鸡蛋' }, item('牛奶')] },
    ],
    [
      'one adds an item, the other finishes it: it is open again',
      { subTasks: [item('鸡蛋'), item('牛奶'), item('面包')] },
      { subTasks: [item('鸡蛋', 2), item('牛奶', 2)], status: 2 },
      { subTasks: [item('鸡蛋', 2), item('牛奶', 2), item('面包')], status: 1 },
    ],
    [
      'one finishes it, the other adds an item: it is open again',
      { subTasks: [item('鸡蛋', 2), item('牛奶', 2)], status: 2 },
      { subTasks: [item('鸡蛋'), item('牛奶'), item('面包')] },
      { subTasks: [item('鸡蛋', 2), item('牛奶', 2), item('面包')], status: 1 },
    ],
    [
      'each ticks one of the last two items: it is finished',
      { subTasks: [item('鸡蛋', 2), item('牛奶')] },
      { subTasks: [item('鸡蛋'), item('牛奶', 2)] },
      { subTasks: [item('鸡蛋', 2), item('牛奶', 2)], status: 2 },
    ],
    [
      'one ticks an item, the other deletes the last open one: it is finished',
      { subTasks: [item('鸡蛋', 2), item('牛奶')] },
      { subTasks: [item('鸡蛋')] },
      { subTasks: [item('鸡蛋', 2)], status: 2 },
    ],
    [
      'each ticks one of the last two items, one makes it the master of a series: it stays one',
      { subTasks: [item('鸡蛋', 2), item('牛奶')], status: 9 },
      { subTasks: [item('鸡蛋'), item('牛奶', 2)] },
      { subTasks: [item('鸡蛋', 2), item('牛奶', 2)], status: 9 },
    ],
    [
      'one deletes it, the other goes on writing',
      { docStatus: 99 },
      { detail: '两斤' },
      { detail: '两斤', docStatus: 0 },
    ],
  ])('%s', async (_story, earlier, later, expected) => {
    change(devices[0]!, earlier);
    change(devices[1]!, later);
    const [first, second] = order.map((place) => devices[place]);
    await synchronise(first!, second!, first!, devices[2]!);
    for (const device of devices) {
      expect(taskOn(device)).toMatchObject({ ...UNTOUCHED, ...expected, syncInfo: { status: 1 } });
    }
  });
});

test('to a description that two people add to, a third one adds what both have written', async () => {
  const [phone, tablet, laptop] = devices as [TestRun, TestRun, TestRun];
  change(phone, { detail: '牛奶、鸡蛋' });
  await synchronise(phone, tablet, laptop);
  change(phone, { detail: '牛奶、鸡蛋、面包、退烧药' });
  change(tablet, { detail: '牛奶、鸡蛋、啤酒' });
  await synchronise(phone, tablet);
  change(laptop, { detail: '鸡蛋' });
  await synchronise(laptop, phone, tablet);
  for (const device of devices)
    expect(taskOn(device)).toMatchObject({ detail: '鸡蛋、面包、退烧药、啤酒', syncInfo: { status: 1 } });
});

test('a page that was on its way while the device sent its text takes no words along', async () => {
  const [phone, tablet] = devices as [TestRun, TestRun];
  change(phone, { detail: '牛奶' });
  await synchronise(phone, tablet);
  change(tablet, { detail: '牛奶、面包' });
  await synchronise(tablet);
  change(phone, { detail: '牛奶、啤酒' });
  const { answer } = phone;
  phone.answer = async (...question) => {
    const page = await answer(...question);
    phone.answer = answer;
    await uploadIntegratedData(phone);
    return page;
  };
  await downloadIntegratedData(phone);
  change(phone, { detail: '牛奶、啤酒、鸡蛋' });
  await synchronise(phone, tablet);
  for (const device of [phone, tablet]) expect(taskOn(device).detail).toBe('牛奶、面包、啤酒、鸡蛋');
});

test.each<[earlier: Changes<Preference>, later: Changes<Preference>]>([
  [{ tabfeedback: true }, { weekStartDay: 0 }],
  [{ themeMode: 'dark', themeId: BEFORE._id }, { darkThemeId: BEFORE._id }],
])('of the settings that two devices change, both hold: %j, %j', async (earlier, later) => {
  const [phone, tablet] = devices as [TestRun, TestRun];
  phone.database.write(() => updateModel(settingsOn(phone), earlier));
  vi.advanceTimersByTime(MINUTE);
  tablet.database.write(() => updateModel(settingsOn(tablet), later));
  await synchronise(phone, tablet, phone);
  for (const device of [phone, tablet]) {
    expect(settingsOn(device)).toMatchObject({ ...earlier, ...later });
  }
});

test('a text that went up before its answer was lost does not beat what others made of it', async () => {
  const [phone, tablet] = devices as [TestRun, TestRun];
  change(phone, { detail: '两斤' });
  const { answer } = phone;
  phone.answer = async (...question) => {
    await answer(...question);
    throw new Error('lost');
  };
  await expect(uploadIntegratedData(phone)).rejects.toThrow('lost');
  phone.answer = answer;
  await synchronise(tablet);
  change(tablet, { detail: '两斤苹果' });
  await synchronise(tablet);
  change(phone, { title: '买水果' });
  await synchronise(phone, tablet);
  for (const device of [phone, tablet]) {
    expect(taskOn(device)).toMatchObject({ title: '买水果', detail: '两斤苹果' });
  }
});

test.each(['2035-03-07T00:00:00.000Z', '9000-12-31T23:59:59.999Z'])(
  'whose clock says %s has not the last word until then',
  async (wrongTime) => {
    const [phone, tablet] = devices as [TestRun, TestRun];
    vi.setSystemTime(wrongTime);
    phone.database.write(() => updateModel(taskOn(phone), { title: '买水果', status: 2, detail: '苹果' }));
    await uploadAt(NOON, phone);
    vi.setSystemTime(wrongTime);
    phone.database.write(() => updateModel(taskOn(phone), { detail: '三个苹果' }));
    await uploadAt(NOON, phone);
    change(tablet, { title: '买鱼', detail: '鲫鱼' });
    await synchronise(tablet, phone);
    change(tablet, { status: 1 });
    await synchronise(tablet, phone);
    for (const device of [phone, tablet])
      expect(taskOn(device)).toMatchObject({ title: '买鱼', status: 1, detail: '三个苹果\n鲫鱼' });
  },
);

test.each([1, 2, 3, 4, 5])('of many pictures none is lost, and none comes back (seed %i)', async (seed) => {
  const chance = new Chance(seed);
  const expected = new Set(BEFORE.attachment);
  for (let step = 0; step < 100; step++) {
    const device = chance.pick(devices);
    const { attachment } = taskOn(device);
    const deleted = chance.happens(0.4) ? chance.pick(attachment) : undefined;
    if (deleted) {
      change(device, { attachment: attachment.filter((picture) => picture !== deleted) });
      expected.delete(deleted);
    } else {
      change(device, { attachment: [...attachment, `${step}.jpg`] });
      expected.add(`${step}.jpg`);
    }
    if (chance.happens(0.3)) await synchronise(device);
  }
  await synchronise(...devices, ...devices);
  const lists = devices.map((device) => taskOn(device).attachment);
  expect(new Set(lists[0])).toEqual(expected);
  expect(lists).toEqual([lists[0], lists[0], lists[0]]);
});

test('a shopping list forgets after a year what was on it, on all devices', async () => {
  const [phone, tablet] = devices as [TestRun, TestRun];
  const [bread, beer] = ['b', 'c'].map((letter) => ({ ...item(letter.repeat(24)), title: letter }));
  change(phone, { subTasks: [bread!, beer!] });
  await synchronise(phone, tablet);
  change(tablet, { subTasks: [beer!] });
  await synchronise(tablet, phone);
  vi.advanceTimersByTime(400 * 24 * 60 * MINUTE);
  change(phone, { title: '买面包' });
  change(tablet, { level: 2 });
  await synchronise(phone, tablet, phone);
  for (const device of [phone, tablet]) {
    const parts = Object.keys(taskOn(device).changeTimes);
    expect([parts.includes(bread!.subId), parts.includes(beer!.subId)]).toEqual([false, true]);
  }
});

const MONDAY = new Date(2025, 2, 3);
const SUNDAY = new Date(2025, 2, 2);
const journalsOn = ({ database }: TestRun) => activeObjects(database, Note).items;

/** As its page does it: the journal is there before anything is written. */
function begin({ database, user }: TestRun, startDate: Date, words?: Changes<Note>): void {
  SharedCommon.updateRealm(database);
  SharedCommon.updateUser(user);
  vi.advanceTimersByTime(MINUTE);
  const journal = database.write(() => beginJournal({ title: '', startDate }));
  vi.advanceTimersByTime(MINUTE);
  if (words) database.write(() => updateNoteDoc(journal, words));
}

describe('the journal of a week that several devices begin', () => {
  test('is one, with the words and pictures of all', async () => {
    const [phone, tablet, laptop] = devices as [TestRun, TestRun, TestRun];
    begin(phone, MONDAY, { content: '周三下雨。', attachment: ['a.jpg'] });
    begin(tablet, SUNDAY, { content: '乐乐会骑车了。', attachment: ['b.jpg'] });
    begin(laptop, MONDAY);
    const { answer } = phone;
    phone.answer = async (...question) => {
      await answer(...question);
      throw new Error('lost');
    };
    await expect(uploadIntegratedData(phone)).rejects.toThrow('lost');
    phone.answer = answer;
    await synchronise(tablet, phone, laptop, tablet);
    for (const device of devices) {
      const content = '周三下雨。乐乐会骑车了。';
      const attachment = expect.toSatisfy((urls: string[]) => urls.toSorted().join() === 'a.jpg,b.jpg');
      expect(journalsOn(device)).toMatchObject([{ content, attachment, rating: 5, syncInfo: { status: 1 } }]);
    }
  });

  test('stays deleted when a device that has not heard of it opens the week, and begins anew', async () => {
    const [phone, tablet] = devices as [TestRun, TestRun];
    begin(phone, MONDAY, { content: '周三下雨' });
    phone.database.write(() => deleteNoteDoc(journalsOn(phone)[0]!));
    begin(tablet, MONDAY);
    await synchronise(phone, tablet);
    expect(journalsOn(tablet)).toHaveLength(0);
    begin(phone, MONDAY, { content: '周四晴。' });
    begin(tablet, MONDAY, { content: '周五有风。' });
    await synchronise(phone, tablet, phone);
    for (const device of [phone, tablet])
      expect(journalsOn(device)).toMatchObject([{ content: '周四晴。周五有风。' }]);
  });
});

test('a part with the name of what all objects have is a part like others', async () => {
  const [phone, tablet] = devices as [TestRun, TestRun];
  const odd = { constructor: Number(NOON), ['__proto__']: Number(NOON) };
  phone.database.write(() => (taskOn(phone).changeTimes = { ...taskOn(phone).changeTimes, ...odd }));
  change(phone, { title: '买水果' });
  change(tablet, { level: 2 });
  await synchronise(phone, tablet, phone);
  for (const device of [phone, tablet]) {
    expect(taskOn(device)).toMatchObject({ title: '买水果', level: 2 });
    expect(Object.values(taskOn(device).changeTimes).every(Number.isSafeInteger)).toBe(true);
  }
});
