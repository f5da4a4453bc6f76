import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { updateModel } from '#core/records/recordLayer.ts';
import { Tag } from '#core/schema/Tag.ts';
import { device } from '#platform/device/device.ts';
import { createMemoryDevice, type MemoryDevice } from '#platform/device/memory/memoryDevice.ts';
import { AutoUploadManager } from './AutoUploadManager.ts';
import { systemClock } from '#sync/run/Clock.ts';
import { SyncManager } from '#sync/SyncManager.ts';
import { openTestRun, type TestRun } from '#sync/testing/openTestRun.ts';

let run: TestRun;
let phone: MemoryDevice;
let manager: SyncManager;
let watcher: AutoUploadManager;
let tag: Tag;

beforeEach(async () => {
  vi.useFakeTimers();
  for (const level of ['warn', 'error'] as const) vi.spyOn(console, level).mockImplementation(() => {});
  phone = createMemoryDevice();
  device.fill(phone);
  run = await openTestRun();
  run.answer = () => ({ success: true });
  tag = run.create(Tag, { title: 'a', color: 'b' });
  manager = new SyncManager({ startRun: () => run, postSyncSteps: () => [] });
  watcher = new AutoUploadManager(manager, systemClock);
  watcher.watch(run.database);
});
afterEach(() => vi.useRealTimers());

const edit = () => run.database.write(() => updateModel(tag, { title: 'c' }));
const pass = (milliseconds: number) => vi.advanceTimersByTimeAsync(milliseconds);

test('changes go up eight seconds after the last one, and only once', async () => {
  for (const wait of [3000, 3000, 7999]) {
    edit();
    await pass(wait);
  }
  expect(run.questions).toHaveLength(0);
  await pass(1);
  expect(run.questions).toHaveLength(1);
  // The marks that the upload leaves are no changes.
  await pass(60_000);
  expect(run.questions).toHaveLength(1);
});

test.each([
  ['a removal with nothing left to send', () => run.database.write(() => run.database.delete(tag))],
  ['a record from the server', () => run.database.write(() => (tag.syncInfo = { status: 1 }))],
  [
    'a database that was left',
    () => {
      edit();
      setTimeout(() => watcher.stop(), 100);
    },
  ],
])('%s sends nothing', async (_, change) => {
  await pass(1000);
  change();
  await pass(10_000);
  expect(run.questions).toEqual([]);
});

const lose = () => {
  throw new Error('offline');
};

test('what was written offline goes up soon after the network is back', async () => {
  phone.network.set(false);
  run.answer = lose;
  await pass(1000);
  edit();
  await pass(20_000);
  run.answer = () => ({ success: true });
  phone.network.set(true);
  await pass(2000);
  expect(tag.syncInfo.status).toBe(1);
});

test('pictures that found no server are tried again as edits are: with the next network, or less and less often', async () => {
  await pass(1000);
  const tries: number[] = [];
  const send = () => {
    tries.push(Date.now());
    watcher.whenReachable(send);
  };
  phone.network.set(false);
  watcher.whenReachable(send);
  await pass(3_600_000);
  expect(tries).toEqual([]);
  phone.network.set(true);
  await pass(2000);
  expect(tries).toHaveLength(1);
  await pass(3_600_000);
  expect(tries.length).toBeGreaterThan(5);
  expect(tries.length).toBeLessThan(20);
});

const paths = () => run.questions.map(({ path }) => path.split('/')[1]);
const startUp = () => manager.syncAll().catch(() => {});

test.each([
  ['an edit', edit],
  ['the start of the app', startUp],
])('a server that %s can not reach is tried again, less and less often', async (_, begin) => {
  run.answer = lose;
  await pass(1000);
  void begin();
  await pass(3_600_000);
  expect(run.questions.length).toBeGreaterThan(5);
  expect(run.questions.length).toBeLessThan(20);
  run.answer = () => ({ success: true });
  await pass(300_000);
  expect(tag.syncInfo.status).toBe(1);
});

test('what the start of the app could not fetch comes soon after the network is back', async () => {
  await startUp();
  phone.network.set(false);
  run.answer = lose;
  await startUp();
  run.questions = [];
  await pass(3_600_000);
  run.answer = () => ({ success: true });
  phone.network.set(true);
  await pass(3_600_000);
  expect(paths()).toEqual(['download']);
});

test('the first change after a rest also fetches what others wrote, and those that follow do not', async () => {
  await startUp();
  run.questions = [];
  for (const rest of [59_999, 60_000, 50_000, 50_000, 60_000]) {
    await pass(rest);
    edit();
  }
  await pass(8000);
  const [first, afterRest] = [['upload'], ['upload', 'download']];
  expect(paths()).toEqual([first, afterRest, first, first, afterRest].flat());
});

test('leaving the app sends what is written at once, also behind an upload that has passed it', async () => {
  await pass(1000);
  edit();
  const { promise, resolve } = Promise.withResolvers<void>();
  run.answer = () => promise.then(() => ({ success: true }));
  phone.appState.set('background');
  expect(run.questions).toHaveLength(1);
  phone.appState.set('active');

  edit();
  phone.appState.set('background');
  resolve();
  await pass(100);
  expect(run.questions).toHaveLength(2);
  expect(tag.syncInfo.status).toBe(1);
});

test('what waited for an upload when all waits were cut short goes up by itself', async () => {
  await pass(1000);
  edit();
  run.answer = () => new Promise(() => {});
  phone.appState.set('background');
  edit();
  await pass(8000);
  run.answer = () => ({ success: true });
  manager.forceStopSync();
  await pass(60_000);
  expect(tag.syncInfo.status).toBe(1);
});

test('a change made during a full sync goes up after it', async () => {
  await pass(1000);
  run.answer = (_, path) => {
    if (path.includes('download')) edit();
    return { success: true };
  };
  await manager.syncAll();
  expect(tag.syncInfo.status).toBe(0);
  await pass(8000);
  expect(tag.syncInfo.status).toBe(1);
});
