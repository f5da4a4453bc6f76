import { beforeEach, expect, test } from 'vitest';
import { Logger, LogLevel } from '#core/diagnostics/Logger.ts';
import { fillSession } from '#core/testing/fillSession.ts';
import { device } from '#platform/device/device.ts';
import { createMemoryDevice, type MemoryDevice } from '#platform/device/memory/memoryDevice.ts';
import type { Clock } from '#sync/run/Clock.ts';
import { NetworkError } from '#sync/run/askServer.ts';
import { OssUtils } from '#sync/storage/OssUtils.ts';
import { openTestRun, type TestRun } from '#sync/testing/openTestRun.ts';
import { ErrorLog } from './ErrorLog.ts';

const DAY = 24 * 60 * 60_000;

let memory: MemoryDevice;
let run: TestRun;
let log: ErrorLog;
let now: number;
let due: (() => void) | null;
let isStorageUp: boolean;

/** The write that is planned, to its end. */
async function write(): Promise<void> {
  const act = due;
  due = null;
  act?.();
  await new Promise((resolve) => setTimeout(resolve, 5));
}
const messages = async () =>
  (await log.getAllLogFilesWithContent()).map(({ logs }) => logs.map(({ errorMessage }) => errorMessage));
const fail = (error: unknown) => log.logSyncError(run, 'TaskV1', 'upload', error);

beforeEach(async () => {
  Logger.level = LogLevel.NONE;
  memory = createMemoryDevice();
  device.fill(memory);
  run = await openTestRun();
  now = new Date(2025, 2, 7, 12).getTime();
  due = null;
  isStorageUp = true;
  const clock: Clock = {
    now: () => now,
    after(_, callback) {
      due = callback;
      return () => {};
    },
  };
  log = new ErrorLog(clock);
  fillSession(() => run.userId);
  // One stands in for the server, and the other reads the device's own files.
  const credentials = { AccessKeyId: 'a', AccessKeySecret: 'b', SecurityToken: 'c' };
  const realFetch = globalThis.fetch;
  globalThis.fetch = async (address, request) =>
    typeof address === 'string' && address.startsWith('blob:')
      ? realFetch(address, request)
      : Response.json({ statusCode: '10000', data: credentials });
  OssUtils.init(async () => ({ status: isStorageUp ? 200 : 500, text: '' }));
  return () => void (globalThis.fetch = realFetch);
});

test('failures of a moment are written together, before those that are there', async () => {
  await fail(new Error('one'));
  await fail('two');
  await fail(new NetworkError('offline'));
  await write();
  await fail(new Error('three'));
  await write();
  expect(await messages()).toEqual([['three', 'one', 'two']]);
  expect(await log.getAllLogFilesWithContent()).toMatchObject([{ date: '2025-03-07', isUploaded: false }]);
});

test('entries go to the user whose sync failed, also after a change of the account', async () => {
  await fail(new Error('mine'));
  const first = run;
  run = await openTestRun();
  await write();
  expect(await messages()).toEqual([]);
  run = first;
  expect(await messages()).toEqual([['mine']]);
});

test('a failed write is done again', async () => {
  const { files } = memory;
  device.fill({ ...memory, files: { ...files, writeText: () => Promise.reject(new Error('full')) } });
  await fail(new Error('one'));
  await write();
  device.fill(memory);
  await write();
  expect(await messages()).toEqual([['one']]);
});

test('a file goes after 30 days', async () => {
  await fail(new Error('old'));
  await write();
  now += 30 * DAY;
  await fail(new Error('new'));
  await write();
  expect(await messages()).toEqual([['new'], ['old']]);
  now += DAY;
  await fail(new Error('newer'));
  await write();
  expect(await messages()).toEqual([['newer'], ['new']]);
});

test('a file is uploaded once, and again after a new entry', async () => {
  const file = '2025-03-07.json';
  await fail(new Error('one'));
  await write();
  isStorageUp = false;
  expect(await log.uploadAllUnuploadedFiles()).toMatchObject({ success: false, failed: [file] });
  isStorageUp = true;
  expect(await log.uploadAllUnuploadedFiles()).toMatchObject({ success: true, uploaded: [file] });
  expect(await log.uploadAllUnuploadedFiles()).toMatchObject({ success: true, skipped: [file] });

  await fail(new Error('two'));
  await write();
  expect(await log.uploadAllUnuploadedFiles()).toMatchObject({ uploaded: [file] });
});

test('a folder that cannot be listed is no success', async () => {
  const { files } = memory;
  device.fill({ ...memory, files: { ...files, list: () => Promise.reject(new Error('broken')) } });
  expect(await log.uploadAllUnuploadedFiles()).toMatchObject({ success: false, failed: ['broken'] });
  expect(await log.getAllLogFilesWithContent()).toEqual([]);
});

test('a log never goes up as that of another account, which signs in meanwhile', async () => {
  const owner = run.userId;
  for (const message of ['one', 'two']) {
    await fail(new Error(message));
    await write();
    now += DAY;
  }
  const next = await openTestRun();
  const addresses: string[] = [];
  OssUtils.init(async ({ address }) => {
    addresses.push(address);
    run = next;
    return { status: 200, text: '' };
  });
  await log.uploadAllUnuploadedFiles();
  expect(addresses).toEqual([expect.stringContaining(owner), expect.stringContaining(owner)]);
});

test('the server is told at once, but not of the network', async () => {
  await log.reportErrorToServer(run, new Error('broken'), { type: 'upload' });
  await log.reportErrorToServer(run, new NetworkError('offline'), { type: 'upload' });
  await log.reportMigrationErrorToServer(run, 'text', { stage: 'cleanupOrphanData' });
  const deviceInfo = { platform: 'android', dbVersion: 13 };
  expect(run.questions).toMatchObject([
    { path: 'sync/report/error', body: { errorMsg: 'broken', reportInfo: { type: 'upload' }, deviceInfo } },
    {
      path: 'sync/report/migrationError',
      body: { errorMsg: 'text', details: { stage: 'cleanupOrphanData' } },
    },
  ]);
  expect(run.questions[1]!.body).not.toHaveProperty('errorStack');
});
