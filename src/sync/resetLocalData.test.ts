import { beforeEach, expect, test, vi } from 'vitest';
import { appEvents } from '#core/shared/appEvents.ts';
import { EVENT_REFRESH_APP } from '#core/constants.ts';
import { toast } from '#core/ports.ts';
import { Tag } from '#core/schema/Tag.ts';
import { device } from '#platform/device/device.ts';
import { createMemoryDevice, type MemoryDevice } from '#platform/device/memory/memoryDevice.ts';
import { databaseFolder } from './run/databaseOwner.ts';
import { resetLocalData } from './resetLocalData.ts';
import { syncSettingsStore } from './triggers/syncSettingsStore.ts';
import { type Answer, openTestRun, type TestRun } from './testing/openTestRun.ts';

const MINUTE = 60_000;

let run: TestRun;
let memory: MemoryDevice;
let folder: string;
const restart = vi.fn();
appEvents.subscribe(EVENT_REFRESH_APP, restart);

beforeEach(async () => {
  restart.mockClear();
  vi.spyOn(console, 'log').mockImplementation(() => {});
  vi.spyOn(console, 'warn').mockImplementation(() => {});
  vi.spyOn(console, 'error').mockImplementation(() => {});
  memory = createMemoryDevice();
  device.fill(memory);
  run = await openTestRun();
  folder = databaseFolder(run.database);
  await memory.files.writeText(`${folder}/qbtl.realm`, '');
  run.answer = (_, path) =>
    path.includes('upload') ? { success: true } : { changes: [{ _id: run.userId }] };
});

const reset = (forceSync = false) => resetLocalData(() => run, { forceSync });

test('pending changes go up, then the folder goes and the app starts anew', async () => {
  run.create(Tag, { title: 'a', color: 'b' });
  expect(await reset()).toEqual({ success: true, message: '重置成功，应用正在重新初始化' });
  expect(run.questions.map(({ path }) => path)).toEqual(['sync/download', 'sync/upload/integrated']);
  expect(run.database.isClosed).toBe(true);
  expect(await memory.files.exists(folder)).toBe(false);
  expect(restart).toHaveBeenCalledOnce();
});

test.each([
  [0, '2小时0分钟', 120],
  [30, '1小时30分钟', 90],
  [100, '20分钟', 20],
  [119, '1分钟', 1],
  [119.99, '1分钟', 1],
])('%f minutes after the last reset there are %s to wait', async (minutes, wait, remainingMinutes) => {
  syncSettingsStore.stamp(run.userId, { lastResetSyncTime: new Date(run.time - minutes * MINUTE) });
  const message = `为保护数据安全，两次重置同步需间隔2小时\n\n请等待${wait}后再试`;
  expect(await reset()).toEqual({ success: false, message, remainingMinutes });
  expect(run.database.isClosed).toBe(false);
  expect((await reset(true)).success).toBe(true);
});

const answerButUploads: Answer = (_, path) =>
  path.includes('upload') ? Promise.reject(new Error('offline')) : { changes: [{ _id: run.userId }] };

test.each<[string, Answer]>([
  ['the server is out of reach', () => Promise.reject(new Error('offline'))],
  ['the server does not know the account', () => ({ changes: [] })],
  ['the account changes meanwhile', () => (run.isSignedIn = false)],
  ['the network goes before the pending changes are up', answerButUploads],
])('nothing is deleted when %s', async (_, answer) => {
  run.create(Tag, { title: 'a', color: 'b' });
  run.answer = answer;
  expect(await reset()).toEqual({ success: false, message: '重置失败，请稍后重试' });
  expect(run.database.isClosed).toBe(false);
  expect(await memory.files.exists(folder)).toBe(true);
});

test('nothing is deleted that only this device can hold', async () => {
  toast.fill({ info: () => {}, error: () => {}, success: () => {} });
  run.create(Tag, { title: 'a', color: 'b' });
  run.refuse = (body) => (body.data ? 413 : null);
  expect(await reset()).toEqual({ success: false, message: '有内容无法同步，重置会丢失它' });
  expect(await memory.files.exists(folder)).toBe(true);
});

test('the app starts anew on the old data when the folder can not be deleted', async () => {
  memory.files.remove = () => Promise.reject(new Error('busy'));
  expect(await reset()).toEqual({ success: false, message: '删除本地数据失败，请稍后重试' });
  expect(restart).toHaveBeenCalledOnce();
});
