import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { session } from '#core/ports.ts';
import { GlobalConst } from '#core/shared/GlobalConst.ts';
import { device } from '#platform/device/device.ts';
import { createMemoryDevice, type MemoryDevice } from '#platform/device/memory/memoryDevice.ts';
import type { CrashEvent } from './CrashEvent.ts';
import { CrashQueue } from './CrashQueue.ts';

const STORAGE_KEY = 'crash_fallback_queue';
const FLUSH = 5000;

let memory: MemoryDevice;
let uid = '';
let isOnline = true;
let uploads: CrashEvent[][] = [];

const someAccount = () => ({
  getUid: () => uid,
  getToken: () => '',
  isCurrentUserGuest: () => true,
  tryRenewAccessToken: vi.fn(),
  logoutUser: vi.fn(),
});

function startQueue(): CrashQueue {
  const queue = new CrashQueue(async (events) => {
    // The queue goes on counting repeats in the same event objects, so without a copy a later
    // repeat would change what was recorded here.
    if (isOnline) uploads.push(structuredClone(events));
    return isOnline;
  });
  queue.init({ release: '1.0.0', dist: '7' });
  return queue;
}

const stored = () => JSON.parse(memory.keyValue.entries.get(STORAGE_KEY) ?? '[]') as CrashEvent[];
/**
 * Letters instead of numbers, because digits are masked in the fingerprint and all the messages
 * would merge into one event.
 */
const word = (i: number) => String.fromCharCode(97 + (i % 26), 97 + Math.floor(i / 26));

beforeEach(() => {
  vi.useFakeTimers();
  memory = createMemoryDevice();
  device.fill(memory);
  session.fill(someAccount());
  uid = 'ann';
  isOnline = true;
  uploads = [];
});
afterEach(() => {
  vi.useRealTimers();
  GlobalConst.showTestModal = false;
});

// The item numbers and the line numbers in the stacks are masked, so all these errors share one
// fingerprint.
test('repeats are counted until a minute passes without one', async () => {
  const queue = startQueue();
  const fail = (item: number) => queue.captureCritical(new TypeError(`no item ${item}`));
  for (let i = 0; i < 100; i++) fail(i);
  await vi.advanceTimersByTimeAsync(FLUSH);
  // The event is already uploaded but still remembered, so this repeat queues nothing new.
  fail(5);
  await vi.advanceTimersByTimeAsync(FLUSH);
  expect(uploads).toMatchObject([[{ name: 'TypeError', count: 100, level: 'error', dist: '7' }]]);
  expect(stored()).toEqual([]);

  // The last repeat came at 5 seconds and the next comes at 70, more than the minute that merges
  // them.
  await vi.advanceTimersByTimeAsync(60_000);
  fail(5);
  await vi.advanceTimersByTimeAsync(FLUSH);
  expect(uploads).toHaveLength(2);
});

test('a fatal event is stored at once and survives a failed upload and a restart', async () => {
  isOnline = false;
  startQueue().captureFatal(new Error('down'));
  await vi.advanceTimersByTimeAsync(FLUSH);
  expect(stored()).toMatchObject([{ message: 'down', level: 'fatal' }]);

  // Ends the first queue's interval, as the end of its process would; otherwise it would upload
  // its own copy too.
  vi.clearAllTimers();
  isOnline = true;
  startQueue();
  // No time has to pass: a restored queue is flushed at once, and this only lets the promises
  // settle.
  await vi.advanceTimersByTimeAsync(0);
  expect(uploads).toMatchObject([[{ message: 'down' }]]);
  expect(stored()).toEqual([]);
});

test('with nobody signed in the newest 50 wait, fatal ones before all others', async () => {
  uid = '';
  const queue = startQueue();
  queue.captureFatal('first');
  for (let i = 0; i < 60; i++) queue.captureCritical(word(i));
  await vi.advanceTimersByTimeAsync(FLUSH);
  expect(uploads).toEqual([]);
  // 61 events for 50 places: the eleven oldest minor ones, words 0 to 10, are gone, and the older
  // fatal one stays.
  expect(stored().map(({ message }) => message)).toEqual([
    'first',
    ...Array.from({ length: 49 }, (_, i) => word(i + 11)),
  ]);

  uid = 'ann';
  // One batch of ten leaves with each interval, so 50 events need five.
  await vi.advanceTimersByTimeAsync(5 * FLUSH);
  expect(uploads.map((batch) => batch.length)).toEqual([10, 10, 10, 10, 10]);
});

// The unreadable text is dropped on restoring, and storing the empty queue then removes the key.
test('broken storage and developer mode leave nothing behind', async () => {
  memory.keyValue.entries.set(STORAGE_KEY, 'no JSON');
  vi.spyOn(console, 'warn').mockImplementation(() => {});
  vi.spyOn(console, 'log').mockImplementation(() => {});
  GlobalConst.showTestModal = true;
  startQueue().captureFatal('of a developer');
  await vi.advanceTimersByTimeAsync(FLUSH);
  expect(uploads).toEqual([]);
  expect(memory.keyValue.entries.size).toBe(0);
});
