/*
 * Runs an `AutoUploadManager` on fake timers against a test database and counts the questions that
 * reach the pretended server. The fake timers have to be in place before the manager is built,
 * since its constructor already starts the quiet first second.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { updateModel } from '#core/records/recordLayer.ts';
import { Tag } from '#core/schema/Tag.ts';
import { AutoUploadManager } from './AutoUploadManager.ts';
import { systemClock } from './Clock.ts';
import { SyncManager } from './SyncManager.ts';
import { openTestRun, type TestRun } from './testing/openTestRun.ts';

let run: TestRun;
let watcher: AutoUploadManager;
let tag: Tag;

beforeEach(async () => {
  vi.useFakeTimers();
  run = await openTestRun();
  run.answer = () => ({ success: true });
  tag = run.create(Tag, { title: 'a', color: 'b' });
  const manager = new SyncManager({ startRun: () => run, postSyncSteps: () => [] });
  watcher = new AutoUploadManager(manager, systemClock);
  watcher.watch(run.database);
});
afterEach(() => vi.useRealTimers());

const edit = () => run.database.write(() => updateModel(tag, { title: 'c' }));
const pass = (milliseconds: number) => vi.advanceTimersByTimeAsync(milliseconds);

test('changes go up eight seconds after the last one, and only once', async () => {
  // Still within the 1000 ms of `QUIET_START`, so this edit starts no countdown, not even a late
  // one.
  await pass(500);
  edit();
  await pass(10_000);
  expect(run.questions).toHaveLength(0);

  // Each edit starts the 8000 ms afresh; the last wait ends 1 ms short of it.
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
      // The edit starts a countdown, and `stop` cancels it after 100 ms.
      edit();
      setTimeout(() => watcher.stop(), 100);
    },
  ],
])('%s sends nothing', async (_, change) => {
  // Gets past the quiet start, which would otherwise hide a wrong upload.
  await pass(1000);
  change();
  await pass(10_000);
  expect(run.questions).toEqual([]);
});
