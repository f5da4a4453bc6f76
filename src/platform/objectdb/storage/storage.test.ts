import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { Database, type Storage } from '#platform/objectdb/Database.ts';
import { databaseNotices } from '#platform/objectdb/databaseNotices.ts';
import type { Entry } from '#platform/objectdb/Storage.ts';
import { memoryStorage } from '#platform/objectdb/memoryStorage.ts';
import { toEntries } from './tables.ts';
import { Job, Label, testId, testSchema } from '#platform/objectdb/testClasses.ts';

const notices = {
  saveFailed: vi.fn(),
  saveRecovered: vi.fn(),
  partlyLost: vi.fn(),
  storageMayBeCleared: vi.fn(),
  takenOver: vi.fn(),
};

beforeEach(() => {
  vi.useFakeTimers();
  vi.clearAllMocks();
  databaseNotices.fill(notices);
});
afterEach(() => {
  vi.useRealTimers();
});

const entriesIn = async (storage: Storage) =>
  (await storage.load()).flatMap(toEntries).toSorted(([a], [b]) => a - b);

const open = (storage: Storage, schema = testSchema) =>
  Database.open({ path: '/db/test', schema, schemaVersion: 1, storage });

const addJob = (database: Database, n: number): Job =>
  database.write(() => database.create(Job, { _id: testId(n), title: `job ${n}`, level: 0 }));

test('an older file keeps every record, gets what is missing and keeps what is unknown', async () => {
  const storage = memoryStorage();
  await storage.save([
    [3, 'TestJob', { _id: testId(1), title: 'old', former: 'kept', steps: [{ title: 'step' }] }],
    [9, 'Former', { _id: testId(2), some: 'value' }],
  ]);
  const database = await open(storage);
  const [job] = database.objects(Job).items;
  expect(job).toMatchObject({ title: 'old', level: 0, status: null, pictures: [] });
  expect(job!.reminder).toEqual({});
  expect(job!.steps[0]).toMatchObject({ title: 'step', status: 0, madeAt: new Date(0) });
  expect(database.objects(Job).filtered('day == nil AND pictures.@count == 0').length).toBe(1);
  database.write(() => (job!.title = 'new'));
  addJob(database, 5);
  await database.close();
  expect(await entriesIn(storage)).toMatchObject([
    [3, 'TestJob', { title: 'new', former: 'kept' }],
    [9, 'Former', { some: 'value' }],
    [10, 'TestJob', { title: 'job 5' }],
  ]);
});

test('lists and dictionaries from storage cannot be changed in place', async () => {
  const storage = memoryStorage();
  const first = await open(storage);
  first.write(() =>
    first.create(Job, { _id: testId(1), title: 'x', level: 0, pictures: ['a'], reminder: { a: 1 } }),
  );
  await first.close();
  const [job] = (await open(storage)).objects(Job).items;
  expect(() => (job!.pictures as string[]).push('b')).toThrow(TypeError);
  expect(() => Object.assign(job!.reminder, { b: 1 })).toThrow(TypeError);
});

test('a failing save keeps the commits, says so once and is tried again', async () => {
  const disk = memoryStorage();
  let isFull = true;
  const save: Storage['save'] = async (entries) => {
    if (isFull) throw new Error('quota');
    await disk.save(entries);
  };
  const database = await open({ ...disk, save });
  addJob(database, 1);
  expect(await database.saved()).toBe(false);
  addJob(database, 2);
  expect(await database.saved()).toBe(false);
  expect(notices.saveFailed).toHaveBeenCalledExactlyOnceWith(new Error('quota'));
  expect(database.objects(Job).length).toBe(2);

  isFull = false;
  await vi.advanceTimersByTimeAsync(60_000);
  expect(notices.saveRecovered).toHaveBeenCalledOnce();
  expect(await entriesIn(disk)).toHaveLength(2);
  expect(await database.close()).toBe(true);
});

test('damage costs only what is damaged, and is given up once whoever brings that back is sure to', async () => {
  const disk = memoryStorage();
  await disk.save([
    [1, 'TestJob', { _id: testId(1), title: 'whole', level: 0 }],
    [2, 'TestJob', { title: 'without its key' }],
  ]);
  let isFull = true;
  const storage = {
    ...disk,
    hasGaps: true,
    save: (entries: readonly Entry[]) => (isFull ? Promise.reject(new Error('quota')) : disk.save(entries)),
    closeGaps: vi.fn(),
  };
  notices.partlyLost.mockImplementation((database: Database) => void addJob(database, 3));
  const first = await open(storage);
  await vi.advanceTimersByTimeAsync(0);
  expect(first.objects(Job).items.map(({ title }) => title)).toEqual(['whole', 'job 3']);
  expect(storage.closeGaps).not.toHaveBeenCalled();

  isFull = false;
  const second = await open(storage);
  await vi.advanceTimersByTimeAsync(0);
  expect([notices.partlyLost.mock.lastCall, storage.closeGaps.mock.calls]).toEqual([[second], [[]]]);
  expect((await entriesIn(disk)).map(([ordinal]) => ordinal)).toEqual([1, 3]);
});

test('commits made during a save go together in the next one', async () => {
  const disk = memoryStorage();
  const batches: number[] = [];
  const save: Storage['save'] = async (entries) => {
    batches.push(entries.length);
    await disk.save(entries);
  };
  const database = await open({ ...disk, save });
  const job = addJob(database, 1);
  addJob(database, 2);
  database.write(() => {
    database.create(Label, { _id: testId(3), title: 'l' });
    database.delete(job);
  });
  expect(await database.saved()).toBe(true);
  expect(batches).toEqual([1, 3]);
  expect((await entriesIn(disk)).map(([, className]) => className)).toEqual(['TestJob', 'TestLabel']);
});

test('gives the database to another window only once everything is saved', async () => {
  const disk = memoryStorage();
  let isFull = true;
  const storage: Storage = {
    ...disk,
    save: (entries) => (isFull ? Promise.reject(new Error('quota')) : disk.save(entries)),
  };
  const database = await open(storage);
  addJob(database, 1);
  storage.onWanted!();
  await vi.advanceTimersByTimeAsync(0);
  expect([database.isClosed, notices.takenOver.mock.calls]).toEqual([false, []]);

  isFull = false;
  storage.onWanted!();
  await vi.advanceTimersByTimeAsync(0);
  expect([database.isClosed, notices.takenOver.mock.calls]).toEqual([true, [['/db/test']]]);
  expect(await entriesIn(disk)).toHaveLength(1);
});
