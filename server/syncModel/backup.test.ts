// A server that starts again, from its present data or from a backup, while devices are in use.
import { afterEach, beforeEach, expect, test } from 'vitest';
import { activeObjects, createModel, deleteModel, updateModel } from '#core/records/recordLayer.ts';
import { Logger, LogLevel } from '#core/diagnostics/Logger.ts';
import { Diary } from '#core/schema/Diary.ts';
import { Task } from '#core/schema/Task.ts';
import { TaskCategory } from '#core/schema/TaskCategory.ts';
import { newObjectId } from '#platform/objectdb/objectId.ts';
import type { ObjectId } from '#platform/objectdb/schema.ts';
import { MEMBER_STATUS } from '../lists/SharedLists.ts';
import { Chance } from './Chance.ts';
import { checkDatabase } from './checkRecords.ts';
import { type Exchange, FaultyNetwork } from './FaultyNetwork.ts';
import { type ModelAccount, ModelDevice } from './ModelDevice.ts';
import { ModelServer } from './ModelServer.ts';
import { VirtualWorld } from './VirtualWorld.ts';

const HOUR = 3_600_000;

const world = new VirtualWorld();
const { level } = Logger;
let restoreDate: () => void;
let server: ModelServer;
let exchanges: Exchange[];
/** The first two belong to one person. */
let phone: ModelDevice;
let tablet: ModelDevice;
let friend: ModelDevice;

beforeEach(async () => {
  restoreDate = world.setDate();
  Logger.level = LogLevel.NONE;
  exchanges = [];
  const chance = new Chance(1);
  server = new ModelServer(world, chance);
  const onExchange = (exchange: Exchange) => void exchanges.push(exchange);
  const network = new FaultyNetwork({ world, chance, server, onExchange });
  network.isHealed = true;
  const create = () => new ModelDevice({ world, chance, network, onOpen: () => {}, spoil: (run) => run });
  [phone, tablet, friend] = [create(), create(), create()];
  const [me, other] = [newAccount(), newAccount()];
  await on(phone, () => phone.signIn(me));
  await on(tablet, () => tablet.signIn(me));
  await on(friend, () => friend.signIn(other));
  await syncAll();
});
afterEach(() => {
  server.close();
  Logger.level = level;
  restoreDate();
});

function newAccount(): ModelAccount {
  const userId = server.backend.accounts.create() as ObjectId;
  const expiresAt = Number.MAX_SAFE_INTEGER;
  return { userId, token: server.backend.tokens.issue({ account: userId, expiresAt, viewing: false }) };
}

async function on(actor: ModelDevice, act: () => unknown): Promise<void> {
  world.after(1, act, actor);
  await world.play();
}

const change = (actor: ModelDevice, act: () => unknown) =>
  on(actor, () => actor.process!.database.write(() => void act()));

async function syncAll(): Promise<void> {
  for (const device of [phone, tablet, friend, phone, tablet]) await on(device, () => void device.sync());
}

const addTask = (title: string, categoryId: string | null = null) =>
  createModel(Task, {
    _id: newObjectId(),
    title,
    repeat: 0,
    level: 0,
    timezone: 'Asia/Shanghai',
    categoryId,
  });

const findTask = ({ process }: ModelDevice, title: string) =>
  process!.database.objects(Task).items.find((task) => task.title === title)!;

function contentsOf({ process }: ModelDevice) {
  const { database } = process!;
  const titlesOf = (model: typeof Task | typeof TaskCategory | typeof Diary) =>
    new Set(activeObjects(database, model).items.map(({ title }) => title));
  return { tasks: titlesOf(Task), lists: titlesOf(TaskCategory), diaries: titlesOf(Diary) };
}

test('what was written since the backup comes back from the devices', async () => {
  const { lists } = server.backend;
  const { userId: me } = phone.process!.account;
  const { userId: other } = friend.process!.account;
  const left = lists.create(me, '旧清单');
  lists.setStatus(left, other, MEMBER_STATUS.JOINED);
  await change(phone, () => ['旧', '改', '删'].map((title) => addTask(title)));
  await syncAll();
  server.backUp();

  const list = lists.create(me, '旅行');
  lists.setStatus(list, other, MEMBER_STATUS.JOINED);
  lists.setStatus(left, other, MEMBER_STATUS.LEFT);
  await syncAll();
  await change(phone, () => [addTask('订票', list), updateModel(findTask(phone, '改'), { title: '改好' })]);
  await change(tablet, () => [
    createModel(Diary, {
      _id: newObjectId(),
      title: '日记',
      content: '晴',
      date: new Date(),
      dateString: '2025-03-07',
    }),
    deleteModel(findTask(tablet, '删')),
  ]);
  await change(friend, () => addTask('收拾行李', list));
  await syncAll();
  await change(friend, () => updateModel(findTask(friend, '订票'), { title: '订机票' }));
  await syncAll();
  const written = [phone, tablet, friend].map(contentsOf);
  world.now += HOUR;

  server.restore();
  expect(server.backend.lists.find(list)).toBeNull();
  await syncAll();
  await syncAll();
  expect([phone, tablet, friend].map(contentsOf)).toEqual(written);
  expect(written[2]).toEqual({
    tasks: new Set(['收拾行李', '订机票']),
    lists: new Set(['旅行']),
    diaries: new Set(),
  });
  for (const { process } of [phone, tablet, friend]) {
    checkDatabase('a device', process!.database, process!.account.userId, server.backend.records);
  }
  expect(server.backend.lists.isMember(left, other)).toBe(false);

  await change(friend, () => addTask('换钱', list));
  await syncAll();
  expect(contentsOf(phone).tasks).toContain('换钱');
});

test('who has lost the list with the backup keeps what they wrote on the tasks of others', async () => {
  const { userId: me } = phone.process!.account;
  const { userId: other } = friend.process!.account;
  const list = server.backend.lists.create(me, '旅行');
  server.backend.lists.setStatus(list, other, MEMBER_STATUS.JOINED);
  await syncAll();
  server.backUp();
  await change(phone, () => ['订票', '收拾行李'].map((title) => addTask(title, list)));
  await syncAll();
  friend.isOffline = true;
  world.now += HOUR;
  await change(friend, () => updateModel(findTask(friend, '订票'), { title: '订机票' }));
  friend.isOffline = false;

  server.restore();
  server.backend.lists.setStatus(list, other, MEMBER_STATUS.LEFT);
  for (let round = 0; round < 3; round++) {
    await on(friend, () => void friend.sync());
    world.now += HOUR;
  }
  await syncAll();
  expect(contentsOf(friend).tasks).toEqual(new Set(['订机票']));
  expect(contentsOf(phone).tasks).toEqual(new Set(['订票', '收拾行李']));
});

test('an ordinary start makes nobody send or fetch anything again', async () => {
  await change(phone, () => addTask('买牛奶'));
  await syncAll();
  server.backUp();
  server.restore();
  exchanges = [];
  await syncAll();
  const pages = exchanges.flatMap(({ answer }) => (answer.data ? [answer.data] : []));
  expect(exchanges.map(({ path }) => path)).not.toContain('/api/v3/sync/upload/integrated');
  expect(pages).toEqual(Array(5).fill({ single: [], openlist: {} }));
});
