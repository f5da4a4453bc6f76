// Accounts that the server, or the phone, knows nothing of any more.
import { mkdtempSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterEach, beforeEach, describe, expect, test } from 'vitest';
import type { TestApp } from '#account/testing/startTestApp.ts';
import { createMemoryDevice, type MemoryDevice } from '#platform/device/memory/memoryDevice.ts';
import { memoryStorage } from '#platform/objectdb/memoryStorage.ts';
import type { Storage } from '#platform/objectdb/Storage.ts';
import { createServer, type Server } from '../createServer.ts';
import { FILE } from '../storage/openDatabase.ts';
import {
  eventually,
  MAIL,
  prepareDevices,
  signInWithCode,
  startApp,
  startWithUser,
} from '../testing/appDevices.ts';

const DAY = 24 * 60 * 60_000;

/**
 * Tests replace `server` to let it forget, while the devices keep running with what they hold.
 */
let now: number;
let server: Server;
let codes: Map<string, string>;

/** Unless given one, with a data folder of its own: nobody is known there. */
const openServer = (dataFolder = ':memory:') =>
  createServer({
    dataFolder,
    clock: () => now,
    sendCode: async ({ to, code }) => void codes.set(to, code),
  });

// Looks up `server` at each request. Assigning another one is enough to move all devices over to
// it, without their being told.
prepareDevices(async (address, request) => server.handle(new Request(address, request)));
beforeEach(() => {
  now = Date.UTC(2025, 2, 7);
  codes = new Map();
  server = openServer();
});

async function signInByMail(app: TestApp): Promise<void> {
  // A test may sign in several times with the same address, and a new code follows the last one
  // after a minute at the earliest.
  now += 60_000;
  await signInWithCode(app, codes);
}

test('a visitor whom the server has lost signs in with everything that is on the device', async () => {
  const phone = await startWithUser();
  const { qbid } = phone.userStore;
  // The list is made on the server, so the phone needs a sync to get it before a task can go into
  // it. The second sync sends the task up.
  const list = server.backend.lists.create(qbid, '家务');
  await phone.sync();
  phone.addTask('买牛奶', list);
  await phone.sync();

  // An empty database again: account, token, list and task are now on the phone alone.
  server = openServer();
  phone.toasts.length = 0;
  await signInByMail(phone);
  await phone.sync();
  // The account keeps its id, and the one toast is that of the sign-in: the loss itself is not
  // shown to the user.
  expect([phone.userStore.qbid, phone.toasts]).toEqual([qbid, ['登录成功!']]);

  // The tablet starts with nothing, so what it lists can only have come through the new server, to
  // which the phone must have brought it.
  const tablet = await startWithUser();
  await signInByMail(tablet);
  await tablet.sync();
  for (const device of [phone, tablet]) expect(device.listedTasks()).toEqual({ 家务: ['买牛奶'] });
});

/** Its databases stay when they are closed. */
function createLastingDevice(): MemoryDevice {
  const memory = createMemoryDevice();
  const storages = new Map<string, Storage>();
  memory.databases = {
    // `set` returns the map, so the chain ends in the storage just added. A path opened twice
    // gives the same storage with its contents.
    open: async (path) => storages.get(path) ?? storages.set(path, memoryStorage()).get(path)!,
    databasePaths: async () => [...storages.keys()],
    // Leaves the storage in the map, where `databasePaths` goes on naming it.
    removeDatabase: async () => {},
  };
  return memory;
}

test('a formal user whom the server has lost signs in and goes on with everything that is on the device', async () => {
  // On the way this app leaves the formal user for a visitor. As the new server starts empty, the
  // tasks can only come from databases that outlast the change.
  const phone = await startApp(createLastingDevice());
  await eventually(() => expect(phone.getUser()).not.toBeNull());
  await signInByMail(phone);
  const { qbid } = phone.userStore;
  phone.rename('小明');
  const list = server.backend.lists.create(qbid, '家务');
  await phone.sync();
  phone.addTask('买牛奶', list);
  await phone.sync();

  server = openServer();
  // The first contact with a server that does not know the token. It turns the phone's user into a
  // visitor, which the next line waits for.
  await phone.call();
  await eventually(() => expect(phone.getUser()).toMatchObject({ isFormal: false }));
  await signInByMail(phone);
  // The first sync may only have brought the new account's empty name, which the next one replaces.
  await eventually(async () => {
    await phone.sync();
    expect(server.backend.records.get('User', qbid)).toMatchObject({ name: '小明' });
  });
  expect(phone.userStore.qbid).toBe(qbid);

  const tablet = await startWithUser();
  await signInByMail(tablet);
  await tablet.sync();
  for (const device of [phone, tablet]) {
    expect(device.getUser()).toMatchObject({ name: '小明', isFormal: true });
    expect(device.listedTasks()).toEqual({ 家务: ['买牛奶'] });
  }
});

test.each(['visitor', 'formal user'])(
  'a %s whose token the phone has lost gets at all that is on it',
  async (kind) => {
    // Kept outside the app, so that a second start finds the same device.
    const memory = createLastingDevice();
    const phone = await startApp(memory);
    await eventually(() => expect(phone.getUser()).not.toBeNull());
    const { qbid } = phone.userStore;
    if (kind !== 'visitor') await signInByMail(phone);
    const list = server.backend.lists.create(qbid, '家务');
    await phone.sync();
    phone.addTask('买牛奶', list);
    await phone.sync();
    // Not synced before the token goes, so this task is on the device alone.
    phone.addTask('交房租', list);
    // Takes the token away and leaves the databases as they are.
    memory.protectedStorage.entries.clear();

    const restarted = await startApp(memory);
    await eventually(() => expect(restarted.getUser()).not.toBeNull());
    // A visitor goes on in the same account without a word. A formal user gets another account at
    // first and is asked to sign in, which the next step does.
    expect([restarted.userStore.qbid === qbid, restarted.toasts]).toEqual(
      kind === 'visitor' ? [true, []] : [false, ['为您账号安全,请重新登陆']],
    );
    if (kind !== 'visitor') await signInByMail(restarted);
    await restarted.sync();
    expect(restarted.listedTasks()).toEqual({ 家务: ['买牛奶', '交房租'] });
    // Two and not three: the first task, which the server already had, is not stored a second
    // time.
    expect(server.backend.records.inList(list, 'TaskV1')).toHaveLength(2);
  },
);

test('after a start of the server on a wrong data folder, a user signs in to the same account again', async () => {
  const phone = await startWithUser();
  await signInByMail(phone);
  const { qbid } = phone.userStore;
  // The first server stays open with its data, to be put back later.
  const rightServer = server;

  server = openServer();
  const { entry } = phone.newLoginStore();
  entry.setContact('13800138000');
  // Asking for a code is only a way to make the phone call the wrong server. The sign-in is not
  // finished there.
  await entry.requestCode();
  await eventually(() => expect(phone.getUser()).toMatchObject({ isFormal: false }));
  // Although the phone has called it, the wrong server has not taken up an account under this id.
  expect(server.backend.accounts.user(qbid)).toBeNull();
  server = rightServer;
  await signInByMail(phone);
  expect(phone.userStore.qbid).toBe(qbid);
});

/** Into the account's one list. */
async function write(app: TestApp, title: string): Promise<void> {
  const { qbid } = app.userStore;
  // Creates the list only when the account has none, so that devices of one account write into the
  // same one.
  const [list] = server.backend.records.listsOf(qbid);
  app.addTask(title, list ?? server.backend.lists.create(qbid, '家务'));
  await app.sync();
}

describe('after a backup of a month ago was restored', () => {
  let folder: string;
  let backup: Uint8Array;

  beforeEach(() => {
    // The server of the outer `beforeEach` still runs in memory. This folder comes into use with
    // `restore`.
    folder = mkdtempSync(join(tmpdir(), 'kestova-test-'));
  });
  afterEach(() => {
    // Closed first, as its database file may lie in the folder that is then removed.
    server.close();
    rmSync(folder, { recursive: true });
  });

  // The whole database as bytes, which also works for one in memory. `restore` writes them out as
  // a file.
  const backUp = () => void (backup = server.backend.database.serialize());
  function restore(): void {
    // The old server must let go before its file is replaced, and the new one must open only after
    // that.
    server.close();
    writeFileSync(join(folder, FILE), backup);
    server = openServer(folder);
  }

  test.each(['before it was made', 'as a visitor before it was made', 'since'])(
    'a visitor, and a phone and a tablet whose user came %s, go on without a word',
    async (since) => {
      // Exactly one of the three conditions holds in each case: "since" saves an empty server, "as
      // a visitor…" one that knows the phone's visitor, "before…" one with the name and the first
      // task.
      if (since === 'since') backUp();
      const phone = await startWithUser();
      if (since.startsWith('as')) backUp();
      await signInByMail(phone);
      phone.rename('小明');
      await write(phone, '买牛奶');
      if (since.startsWith('before')) backUp();

      now += 31 * DAY;
      const tablet = await startWithUser();
      await signInByMail(tablet);
      const visitor = await startWithUser();
      const devices = [phone, tablet, visitor];
      // The titles end in the device's place: 0 for the phone, 1 for the tablet, 2 for the
      // visitor.
      for (const device of devices) await write(device, `交房租${devices.indexOf(device)}`);
      for (const device of devices) device.toasts.length = 0;
      const accounts = devices.map(({ userStore }) => userStore.qbid);

      restore();
      // Three rounds, one device after the other. What the tablet brings back in the first round
      // comes too late for the phone, which gets it in a later one.
      for (const device of [...devices, ...devices, ...devices]) await device.sync();
      expect(devices.map(({ toasts }) => toasts)).toEqual([[], [], []]);
      expect(devices.map(({ userStore }) => userStore.qbid)).toEqual(accounts);
      const later = await startWithUser();
      await signInByMail(later);
      await later.sync();
      for (const device of [phone, tablet, later]) {
        expect(device.getUser()).toMatchObject({ name: '小明', isFormal: true, email: MAIL });
        // Sorted on both sides, since only the set of tasks matters and not their order.
        expect(device.listedTasks()['家务']!.toSorted()).toEqual(['买牛奶', '交房租0', '交房租1'].toSorted());
      }
      const ofVisitor = server.backend.records.list(visitor.userStore.qbid, 'TaskV1');
      expect(ofVisitor.map(({ title }) => title)).toEqual(['交房租2']);
    },
  );

  test('what was signed out since then stays so once the device is back', async () => {
    const phone = await startWithUser();
    await signInByMail(phone);
    // Read before signing out, after which the store holds another user.
    const { token } = phone.userStore;
    backUp();
    await phone.logoutUser();
    await eventually(() => expect(server.backend.tokens.find(token)).toBeNull());
    await eventually(() => expect(phone.getUser()).toMatchObject({ isFormal: false }));
    const { qbid } = phone.userStore;

    restore();
    // The backup is older than the sign-out, so the ended token is valid again until the phone
    // reports.
    expect(server.backend.tokens.find(token)).not.toBeNull();
    await phone.sync();
    // One sync of the new visitor ends the old token again, and the phone stays with that visitor.
    expect([phone.userStore.qbid, server.backend.tokens.find(token)]).toEqual([qbid, null]);
  });
});
