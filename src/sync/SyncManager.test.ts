/*
 * Drives a SyncManager against a test run with a scripted server, and checks who shares an upload,
 * who hears of its end, and what a stop or a change of account leaves running. A test sets
 * `run.answer` or holds it back with `holdAnswer`, starts calls without awaiting them, then lets
 * the answer through with `answerNow`. What reached the server is read from `run.questions`.
 * `run`, `manager` and `steps` are shared variables, renewed before each test.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { Tag } from '#core/schema/Tag.ts';
import { fillSession } from '#core/testing/fillSession.ts';
import { startCurrentRun } from './run/startCurrentRun.ts';
import { SyncManager } from './SyncManager.ts';
import { RunStopped } from './run/SyncRun.ts';
import type { PostSyncStep } from './run/syncServices.ts';
import { openTestRun, type TestRun } from './testing/openTestRun.ts';

let run: TestRun;
let manager: SyncManager;
let steps: PostSyncStep[] = [];
/** Lets the server's next answer through. */
let answerNow: (fails?: Error) => void;

beforeEach(async () => {
  vi.spyOn(console, 'error').mockImplementation(() => {});
  vi.spyOn(console, 'warn').mockImplementation(() => {});
  run = await openTestRun();
  run.answer = () => ({ success: true });
  steps = [];
  // Both parts read the variables when they are called, so a test can swap `run` or `steps` later
  // and the same manager picks up the new value.
  manager = new SyncManager({ startRun: () => run, postSyncSteps: () => steps });
});

/** The server takes its time until `answerNow` is called. */
function holdAnswer(needsRefresh = false): void {
  const { promise, resolve, reject } = Promise.withResolvers<void>();
  answerNow = (error) => (error ? reject(error) : resolve());
  // The promise stays settled after `answerNow`, so one release serves an upload and the download
  // that follows it.
  run.answer = async () => {
    await promise;
    return { success: true, needsRefresh };
  };
}

const paths = () => run.questions.map(({ path }) => path.split('/')[1]);
const createTag = () => run.create(Tag, { title: 'a', color: 'b' });
/**
 * Catches a rejection at once, so a call may fail before the test gets round to awaiting it.
 */
const outcomeOf = (call: Promise<unknown>) => call.catch((error: unknown) => String(error));

test('callers during an upload share it, its reports and the download that it asks for', async () => {
  createTag();
  holdAnswer(true);
  const reports = [vi.fn(), vi.fn()];
  const calls = reports.map((report) => manager.syncUploadWithRefreshInfo(report));
  // Both calls reached the upload before they returned: the first owns it, so only the second
  // counts as waiting.
  expect(manager.getSyncStatus()).toMatchObject({ uploadInProgress: true, uploadQueueLength: 1 });
  answerNow();
  expect(await Promise.all(calls)).toEqual([{ needsRefresh: true }, { needsRefresh: true }]);
  expect(paths()).toEqual(['upload', 'download']);
  for (const report of reports) expect(report).toHaveBeenCalledOnce();
});

test('a failure reaches everybody who waits; the next call starts anew', async () => {
  createTag();
  holdAnswer();
  const calls = [manager.syncUploadWithRefreshInfo(), manager.syncUploadWithRefreshInfo()].map(outcomeOf);
  answerNow(new Error('busy'));
  expect(new Set(await Promise.all(calls))).toEqual(new Set(['NetworkError: Error: busy']));
  // The held promise stays rejected and would fail this upload too.
  run.answer = () => ({ success: true });
  expect(await manager.syncUploadWithRefreshInfo()).toEqual({ needsRefresh: false });
});

test('a full sync uploads, downloads, takes the steps behind it, each of which fails alone, and tells', async () => {
  createTag();
  const order: string[] = [];
  // Notes how many questions the server has had by then: 2 means that the upload and the download
  // came first.
  const note = (what: string) => async () => void order.push(`${what} after ${paths().length}`);
  steps = [note('first'), () => Promise.reject(new Error('broken')), note('third')];
  const others = vi.fn();
  const sync = manager.syncAll({ onCompleted: () => order.push(`done, busy: ${manager.syncInProgress}`) });
  await manager.syncAll({ onCompleted: others });
  await sync;
  // `onCompleted` still finds the manager busy, because the sync gives up its place only
  // afterwards.
  expect(order).toEqual(['first after 2', 'third after 2', 'done, busy: true']);
  expect(others).not.toHaveBeenCalled();
  expect(manager.syncInProgress).toBe(false);
});

test('a full sync that fails ends there, and frees the way', async () => {
  createTag();
  run.answer = () => ({ success: false });
  const onCompleted = vi.fn();
  await expect(manager.syncAll({ onCompleted })).rejects.toThrow('上传失败');
  expect(paths()).toEqual(['upload']);
  expect(onCompleted).not.toHaveBeenCalled();
  expect(manager.syncInProgress).toBe(false);
});

test('a stop fails those who wait; what it let go can free nothing of a later run', async () => {
  createTag();
  holdAnswer();
  const [owner, waiter] = [manager.syncUploadWithRefreshInfo(), manager.syncUploadWithRefreshInfo()].map(
    outcomeOf,
  );
  // The next `holdAnswer` overwrites `answerNow`, so the release of the first upload has to be
  // kept.
  const answerFirst = answerNow;
  manager.forceStopSync();
  expect(await waiter).toBe('Error: 同步管理器重置，操作被取消');
  expect(manager.getSyncStatus().uploadInProgress).toBe(false);

  holdAnswer();
  const next = manager.syncUploadWithRefreshInfo();
  answerFirst();
  // The stopped upload still ends with its own result, and that end must not clear the place that
  // `next` now holds.
  expect(await owner).toEqual({ needsRefresh: false });
  expect(manager.getSyncStatus().uploadInProgress).toBe(true);
  answerNow();
  await next;
});

test('the next account does not wait for the one that left', async () => {
  createTag();
  holdAnswer();
  const left = run;
  // Keeps the error objects, since their class is checked below.
  const stopped = [manager.syncAll(), manager.syncUploadWithRefreshInfo()].map((call) =>
    call.catch((error: unknown) => error),
  );
  left.isSignedIn = false;
  run = await openTestRun();
  const onCompleted = vi.fn();
  await manager.syncAll({ onCompleted });
  expect(onCompleted).toHaveBeenCalledOnce();

  answerNow();
  expect(await Promise.all(stopped)).toEqual([expect.any(RunStopped), expect.any(RunStopped)]);
  expect(left.questions).toHaveLength(1);
});

test('an account that leaves when its upload is done asks for nothing more', async () => {
  createTag();
  run.answer = () => ({ success: true, needsRefresh: true });
  // Passed as the progress callback, it signs the account out during the upload, so the refresh in
  // the answer must not lead to a download.
  const leave = () => void (run.isSignedIn = false);
  await expect(manager.syncUploadWithRefreshInfo(leave)).rejects.toThrow(RunStopped);
  expect(paths()).toEqual(['upload']);
});

test('a run that begins after the sign-out ends as quietly', () => {
  fillSession(() => '');
  // The class matters: the manager rethrows RunStopped without logging it.
  expect(startCurrentRun).toThrow(RunStopped);
});
