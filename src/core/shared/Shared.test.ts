import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { HAS_SHOW_PRIVACY, STORAGE_DARWER_TYPE } from '#core/constants.ts';
import { syncWatchers } from '#core/ports.ts';
import { device } from '#platform/device/device.ts';
import { createMemoryDevice, type MemoryDevice } from '#platform/device/memory/memoryDevice.ts';
import { Database } from '#platform/objectdb/Database.ts';
import { Shared } from './Shared.ts';
import { StorageUtil } from './StorageUtil.ts';

let memory: MemoryDevice;

beforeEach(() => {
  memory = createMemoryDevice();
  device.fill(memory);
});
afterEach(() => {
  vi.useRealTimers();
  vi.restoreAllMocks();
});

const recordedWatchers = (watched: Database[]) => ({
  watchChanges: vi.fn(),
  reinitializeListCleanup: (database: Database) => void watched.push(database),
});

test('the watchers follow the database that is open after the delay, and no other', async () => {
  vi.useFakeTimers();
  const watched: Database[] = [];
  syncWatchers.fill(recordedWatchers(watched));
  const [left, open, closed] = await Promise.all(
    [1, 2, 3].map(() => Database.open({ schema: [], schemaVersion: 1 })),
  );
  Shared.updateRealm(left!);
  Shared.updateRealm(open!);
  await vi.advanceTimersByTimeAsync(200);
  expect(watched).toEqual([open]);

  Shared.updateRealm(closed!);
  await closed!.close();
  await vi.advanceTimersByTimeAsync(200);
  expect(watched).toEqual([open]);
});

test.each([
  ['{"type":"category","data":{"id":"a"}}', { type: 'category', data: { id: 'a' } }],
  ['{"type":"gone"}', { type: 'today' }],
  ['null', { type: 'today' }],
  ['no JSON', { type: 'today' }],
  [null, { type: 'today' }],
])('the drawer stored as %s opens on %j', async (text, page) => {
  if (text !== null) memory.keyValue.entries.set(STORAGE_DARWER_TYPE, text);
  expect(await StorageUtil.getDrawerType()).toEqual(page);
});

test('storage that fails reads as empty', async () => {
  vi.spyOn(console, 'warn').mockImplementation(() => {});
  memory.keyValue.entries.set(HAS_SHOW_PRIVACY, '1').set('count', '12');
  expect([await Shared.getHasShowPrivacy(), await StorageUtil.getIntWithKey('count')]).toEqual([true, 12]);
  memory.keyValue.failure = new Error('refused');
  expect([await Shared.getHasShowPrivacy(), await StorageUtil.getIntWithKey('count')]).toEqual([false, 0]);
  await StorageUtil.setIntWithKey('count', 13);
});
