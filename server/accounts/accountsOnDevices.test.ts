import { mkdtempSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterEach, beforeAll, beforeEach, describe, expect, test, vi } from 'vitest';
import type { TestApp } from '#account/testing/startTestApp.ts';
import { ACCESS_TOKEN } from '#core/constants.ts';
import { createMemoryDevice, type MemoryDevice } from '#platform/device/memory/memoryDevice.ts';
import { memoryStorage } from '#platform/objectdb/memoryStorage.ts';
import type { Storage } from '#platform/objectdb/Storage.ts';
import { createServer, type Server } from '../createServer.ts';
import { FILE } from '../storage/openDatabase.ts';

const DAY = 24 * 60 * 60_000;
const MAIL = 'someone@example.com';

let now: number;
let server: Server;
let codes: Map<string, string>;
let calls: string[];
/** Milliseconds until a call is answered; null while the server is down. */
let delay: number | null;

/** Unless given one, with a data folder of its own: nobody is known there. */
const openServer = (dataFolder = ':memory:') =>
  createServer({
    dataFolder,
    clock: () => now,
    log: (entry) => void calls.push(String(entry.path)),
    sendCode: async ({ to, code }) => void codes.set(to, code),
  });

async function carry(address: string, request: RequestInit): Promise<Response> {
  if (delay) await new Promise((resolve) => setTimeout(resolve, delay!));
  if (delay === null) throw new TypeError('Failed to fetch');
  return server.handle(new Request(address, request));
}

/** A device with modules, and so with an account, of its own. The same memory again is a restart. */
async function startApp(memory?: MemoryDevice): Promise<TestApp> {
  vi.resetModules();
  const { startTestApp } = await import('#account/testing/startTestApp.ts');
  return startTestApp(memory);
}

async function startWithUser(): Promise<TestApp> {
  const app = await startApp();
  await eventually(() => expect(app.getUser()).not.toBeNull());
  return app;
}

async function signInByMail(app: TestApp): Promise<void> {
  now += 60_000;
  const login = app.newLoginStore();
  login.toggleAgreed();
  login.setMode('email');
  login.entry.setContact(MAIL);
  await login.entry.requestCode();
  login.entry.setCode(codes.get(MAIL)!);
  await login.signIn();
  login.dispose();
  await eventually(() => expect(app.getUser()?.isFormal).toBe(true));
}

/** Lets simulated time pass until then. */
async function until(isReached: () => boolean): Promise<void> {
  for (let step = 0; step < 200 && !isReached(); step++) {
    await vi.advanceTimersByTimeAsync(500);
    await new Promise(setImmediate);
  }
  expect(isReached()).toBe(true);
}

/** A busy machine may need more than the usual second. */
const eventually = (check: () => void) => vi.waitFor(check, 20_000);

const registrations = () => calls.filter((path) => path.endsWith('registerVisitor')).length;

// The first import takes long; no test should have to wait for it.
beforeAll(() => import('#account/testing/startTestApp.ts').then(() => {}), 60_000);

beforeEach(() => {
  now = Date.UTC(2025, 2, 7);
  codes = new Map();
  calls = [];
  delay = 0;
  server = openServer();
  vi.stubGlobal('fetch', carry);
  for (const level of ['log', 'warn', 'error'] as const)
    vi.spyOn(console, level).mockImplementation(() => {});
});
afterEach(() => {
  vi.useRealTimers();
  vi.unstubAllGlobals();
  vi.restoreAllMocks();
});

test('a first start while the server is down, then up, makes exactly one visitor', async () => {
  delay = null;
  const app = await startApp();
  await eventually(() => expect(app.gate.showRetry).toBe(true));
  delay = 20;
  app.gate.retry();
  app.memory.network.set(false);
  app.memory.network.set(true);
  await eventually(() => expect(app.getUser()).toMatchObject({ name: '游客', isFormal: false }));
  expect(registrations()).toBe(1);

  const restarted = await startApp(app.memory);
  expect(restarted.userStore.qbid).toBe(app.userStore.qbid);
  await eventually(() => expect(restarted.getUser()).not.toBeNull());
  expect(registrations()).toBe(1);
});

test('a visitor keeps the account however slow or broken the network is', async () => {
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  delay = 10_000;
  const app = await startApp();
  await until(() => app.userStore.hasAccount);
  const { qbid } = app.userStore;
  delay = null;
  await until(() => app.gate.showRetry);
  delay = 10_000;
  app.gate.retry();
  await until(() => app.getUser() !== null);
  expect([app.userStore.qbid, registrations()]).toEqual([qbid, 1]);
});

test('a second device signs in to the same account, and a sign-out on one leaves the other alone', async () => {
  const phone = await startWithUser();
  const visitor = phone.userStore.qbid;
  await signInByMail(phone);
  expect(phone.userStore.qbid).toBe(visitor);

  const tablet = await startWithUser();
  expect(tablet.userStore.qbid).not.toBe(visitor);
  await signInByMail(tablet);
  expect(tablet.userStore.qbid).toBe(visitor);

  const { token } = phone.userStore;
  await phone.logoutUser();
  await eventually(() => expect(phone.getUser()).toMatchObject({ isFormal: false }));
  expect(phone.userStore.qbid).not.toBe(visitor);
  await eventually(() => expect(server.backend.tokens.find(token)).toBeNull());
  expect((await tablet.call()).success).toBe(true);
  expect(tablet.userStore.qbid).toBe(visitor);

  await signInByMail(phone);
  expect(phone.userStore.qbid).toBe(visitor);
});

test('what was written just before a sign-out goes up first; if that takes too long, the user hears of it', async () => {
  const app = await startWithUser();
  const { qbid } = app.userStore;
  const storedName = () => server.backend.records.find('User', qbid)?.record.name;
  app.rename('小明');
  await app.logoutUser();
  expect([storedName(), app.toasts]).toEqual(['小明', []]);

  await eventually(() => expect(app.getUser()).not.toBeNull());
  const next = app.userStore.qbid;
  app.rename('小红');
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  delay = 60_000;
  void app.logoutUser();
  await vi.advanceTimersByTimeAsync(4900);
  expect(app.userStore.qbid).toBe(next);
  await until(() => app.userStore.qbid !== next);
  expect(app.toasts).toEqual(['有内容尚未同步']);
});

test.each([
  ['signs in with it', () => {}, 0],
  ['makes a visitor once the server refuses it', (id: string) => server.backend.tokens.revokeAll(id), 1],
])('a device that has only a token left %s', async (_, prepare, visitors) => {
  const { userStore } = await startWithUser();
  const memory = createMemoryDevice();
  memory.protectedStorage.entries.set(ACCESS_TOKEN, userStore.token);
  prepare(userStore.qbid);
  calls = [];

  delay = null;
  const app = await startApp(memory);
  await eventually(() => expect(app.gate.showRetry).toBe(true));
  expect(app.userStore.token).toBe(userStore.token);
  delay = 0;
  app.gate.retry();
  await eventually(() => expect(app.getUser()).not.toBeNull());
  expect([app.userStore.qbid === userStore.qbid, registrations()]).toEqual([visitors === 0, visitors]);
});

test.each([
  ['the server has no record of it', (id: string) => server.backend.accounts.remove(id)],
  ['the server refuses its token', (id: string) => server.backend.tokens.revokeAll(id)],
])('an account without its record is given up when %s', async (_, prepare) => {
  const { memory, userStore } = await startWithUser();
  prepare(userStore.qbid);
  const app = await startApp(memory);
  await eventually(() => expect(app.getUser()).not.toBeNull());
  expect(app.userStore.qbid).not.toBe(userStore.qbid);
});

test('an expired token is renewed silently, and only once for all calls', async () => {
  const app = await startWithUser();
  const { qbid, token } = app.userStore;
  now += 31 * DAY;
  calls = [];
  const results = await Promise.all([app.call(), app.call()]);
  expect(results.map(({ success }) => success)).toEqual([true, true]);
  expect(calls.filter((path) => path.endsWith('loginWithToken'))).toHaveLength(1);
  expect([app.userStore.qbid, app.toasts]).toEqual([qbid, []]);
  expect(app.userStore.token).not.toBe(token);
});

test('a revoked token ends the session of a formal user once, and that of nobody else', async () => {
  const app = await startWithUser();
  await signInByMail(app);
  const { qbid } = app.userStore;
  app.toasts.length = 0;
  server.backend.tokens.revokeAll(qbid);

  delay = null;
  expect((await app.call()).success).toBe(false);
  expect(app.userStore.qbid).toBe(qbid);

  delay = 0;
  await Promise.all([app.call(), app.call()]);
  await eventually(() => expect(app.getUser()).toMatchObject({ isFormal: false }));
  expect(app.toasts).toEqual(['为您账号安全,请重新登陆']);
  expect(app.userStore.qbid).not.toBe(qbid);
  expect(registrations()).toBe(2);
});

test('a window that was left behind changes nothing for the one that its user went on in', async () => {
  await signInByMail(await startWithUser());
  const asVisitor = await startWithUser();
  const { memory } = asVisitor;
  const signedIn = await startApp(memory);
  await eventually(() => expect(signedIn.getUser()).not.toBeNull());
  await signInByMail(signedIn);
  // Its token is renewed.
  now += 31 * DAY;
  await asVisitor.call();
  const signedOut = await startApp(memory);
  expect(signedOut.userStore.qbid).toBe(signedIn.userStore.qbid);

  await signedOut.logoutUser();
  await eventually(() => expect(signedOut.getUser()).toMatchObject({ isFormal: false }));
  // This one's token is refused.
  await signedIn.call();
  expect((await startApp(memory)).userStore.qbid).toBe(signedOut.userStore.qbid);
});

test('when an account was deleted on one device, the other one says so', async () => {
  const phone = await startWithUser();
  await signInByMail(phone);
  const { qbid } = phone.userStore;
  const tablet = await startWithUser();
  await signInByMail(tablet);
  tablet.toasts.length = 0;
  expect(await phone.deleteUser(qbid)).toBe(true);

  await Promise.all([tablet.call(), tablet.call()]);
  await eventually(() => expect(tablet.getUser()).toMatchObject({ isFormal: false }));
  expect([tablet.userStore.qbid === qbid, tablet.toasts]).toEqual([false, ['该账号已注销']]);
});

test('a visitor whom the server has lost signs in with everything that is on the device', async () => {
  const phone = await startWithUser();
  const { qbid } = phone.userStore;
  const list = server.backend.lists.create(qbid, '家务');
  await phone.sync();
  phone.addTask('买牛奶', list);
  await phone.sync();

  server = openServer();
  phone.toasts.length = 0;
  await signInByMail(phone);
  await phone.sync();
  expect([phone.userStore.qbid, phone.toasts]).toEqual([qbid, ['登录成功!']]);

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
    open: async (path) => storages.get(path) ?? storages.set(path, memoryStorage()).get(path)!,
    databasePaths: async () => [...storages.keys()],
    removeDatabase: async () => {},
  };
  return memory;
}

test('a formal user whom the server has lost signs in and goes on with everything that is on the device', async () => {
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
  await phone.call();
  await eventually(() => expect(phone.getUser()).toMatchObject({ isFormal: false }));
  await signInByMail(phone);
  await phone.sync();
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
    const memory = createLastingDevice();
    const phone = await startApp(memory);
    await eventually(() => expect(phone.getUser()).not.toBeNull());
    const { qbid } = phone.userStore;
    if (kind !== 'visitor') await signInByMail(phone);
    const list = server.backend.lists.create(qbid, '家务');
    await phone.sync();
    phone.addTask('买牛奶', list);
    await phone.sync();
    phone.addTask('交房租', list);
    memory.protectedStorage.entries.clear();

    const restarted = await startApp(memory);
    await eventually(() => expect(restarted.getUser()).not.toBeNull());
    expect([restarted.userStore.qbid === qbid, restarted.toasts]).toEqual(
      kind === 'visitor' ? [true, []] : [false, ['为您账号安全,请重新登陆']],
    );
    if (kind !== 'visitor') await signInByMail(restarted);
    await restarted.sync();
    expect(restarted.listedTasks()).toEqual({ 家务: ['买牛奶', '交房租'] });
    expect(server.backend.records.inList(list, 'TaskV1')).toHaveLength(2);
  },
);

test('after a start of the server on a wrong data folder, a user signs in to the same account again', async () => {
  const phone = await startWithUser();
  await signInByMail(phone);
  const { qbid } = phone.userStore;
  const rightServer = server;

  server = openServer();
  const { entry } = phone.newLoginStore();
  entry.setContact('13800138000');
  await entry.requestCode();
  await eventually(() => expect(phone.getUser()).toMatchObject({ isFormal: false }));
  expect(server.backend.accounts.user(qbid)).toBeNull();
  server = rightServer;
  await signInByMail(phone);
  expect(phone.userStore.qbid).toBe(qbid);
});

/** Into the account's one list. */
async function write(app: TestApp, title: string): Promise<void> {
  const { qbid } = app.userStore;
  const [list] = server.backend.records.listsOf(qbid);
  app.addTask(title, list ?? server.backend.lists.create(qbid, '家务'));
  await app.sync();
}

describe('after a backup of a month ago was restored', () => {
  let folder: string;
  let backup: Uint8Array;

  beforeEach(() => {
    folder = mkdtempSync(join(tmpdir(), 'kestova-test-'));
  });
  afterEach(() => {
    server.close();
    rmSync(folder, { recursive: true });
  });

  const backUp = () => void (backup = server.backend.database.serialize());
  function restore(): void {
    server.close();
    writeFileSync(join(folder, FILE), backup);
    server = openServer(folder);
  }

  test.each(['before it was made', 'as a visitor before it was made', 'since'])(
    'a visitor, and a phone and a tablet whose user came %s, go on without a word',
    async (since) => {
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
      for (const device of devices) await write(device, `交房租${devices.indexOf(device)}`);
      for (const device of devices) device.toasts.length = 0;
      const accounts = devices.map(({ userStore }) => userStore.qbid);

      restore();
      for (const device of [...devices, ...devices, ...devices]) await device.sync();
      expect(devices.map(({ toasts }) => toasts)).toEqual([[], [], []]);
      expect(devices.map(({ userStore }) => userStore.qbid)).toEqual(accounts);
      const later = await startWithUser();
      await signInByMail(later);
      await later.sync();
      for (const device of [phone, tablet, later]) {
        expect(device.getUser()).toMatchObject({ name: '小明', isFormal: true, email: MAIL });
        expect(device.listedTasks()['家务']!.toSorted()).toEqual(['买牛奶', '交房租0', '交房租1'].toSorted());
      }
      const ofVisitor = server.backend.records.list(visitor.userStore.qbid, 'TaskV1');
      expect(ofVisitor.map(({ title }) => title)).toEqual(['交房租2']);
    },
  );

  test('what was signed out since then stays so once the device is back', async () => {
    const phone = await startWithUser();
    await signInByMail(phone);
    const { token } = phone.userStore;
    backUp();
    await phone.logoutUser();
    await eventually(() => expect(server.backend.tokens.find(token)).toBeNull());
    await eventually(() => expect(phone.getUser()).toMatchObject({ isFormal: false }));
    const { qbid } = phone.userStore;

    restore();
    expect(server.backend.tokens.find(token)).not.toBeNull();
    await phone.sync();
    expect([phone.userStore.qbid, server.backend.tokens.find(token)]).toEqual([qbid, null]);
  });
});
