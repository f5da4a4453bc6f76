import { beforeEach, expect, test, vi } from 'vitest';
import { Tag } from '#core/schema/Tag.ts';
import { SyncManager } from '#sync/SyncManager.ts';
import { openTestRun, type TestRun } from '#sync/testing/openTestRun.ts';
import { SyncTestStore } from './SyncTestStore.ts';
import { SYNC_TESTS } from './syncTests.ts';

let run: TestRun;
let store: SyncTestStore;

beforeEach(async () => {
  vi.useFakeTimers();
  for (const level of ['log', 'warn', 'error'] as const)
    vi.spyOn(console, level).mockImplementation(() => {});
  run = await openTestRun();
  run.answer = (_, path) => (path.includes('upload') ? { success: true } : {});
  const manager = new SyncManager({ startRun: () => run, postSyncSteps: () => [] });
  vi.spyOn(SyncManager, 'getInstance').mockReturnValue(manager);
  store = new SyncTestStore();
  store.open();
  return () => void vi.useRealTimers();
});

const press = (label: string) => Object.values(SYNC_TESTS).find((tests) => label in tests)![label]!(store);
const rows = () => store.results.map(({ name, status, progress, error }) => [name, status, progress, error]);
const pass = (milliseconds: number) => vi.advanceTimersByTimeAsync(milliseconds);
/** The server answers after so many milliseconds. */
const answerAfter = (milliseconds: number, answer: () => unknown) => {
  run.answer = () => new Promise((resolve) => setTimeout(resolve, milliseconds)).then(answer);
};

test.each([
  ['success', () => ({ success: true }), '上传进度: 100%'],
  ['error', () => Promise.reject(new Error('busy')), undefined],
])('three uploads at once share one call and end alike: %s', async (status, answer, progress) => {
  run.create(Tag, { title: 'a', color: 'b' });
  answerAfter(300, answer);
  press('并发上传');
  store.toggleMonitoring();
  expect(rows().map(([name, state]) => [name, state])).toEqual(
    [1, 2, 3].map((place) => [`并发上传测试 #1-${place}`, 'running']),
  );
  await pass(1000);
  expect(run.questions).toHaveLength(1);
  expect(rows().map(([, ...outcome]) => outcome.slice(0, 2))).toEqual(Array(3).fill([status, progress]));
});

test('the engine syncs after a forced stop and a reset, whoever waited', async () => {
  run.create(Tag, { title: 'a', color: 'b' });
  answerAfter(60_000, () => ({ success: true }));
  press('单独上传');
  press('强制停止');
  await pass(200);
  expect(rows()[1]).toEqual([
    '强制停止测试',
    'success',
    '同步被强制停止: 同步管理器重置，操作被取消',
    undefined,
  ]);
  press('重置管理器');
  run.answer = (_, path) => (path.includes('upload') ? { success: true } : {});
  press('完整同步');
  await pass(100);
  expect(rows().at(-1)).toEqual(['完整同步测试 #1', 'success', '同步完成', undefined]);
});

test('cleared runs change nothing any more, and counting starts anew', async () => {
  press('快速连续操作');
  await pass(120);
  expect(store.results).toHaveLength(3);
  const { id } = store.results[0]!;
  store.clearTestResults();
  await pass(500);
  expect(store.results).toHaveLength(7);
  store.clearTestResults();
  press('单独下载');
  expect(store.results[0]!.id).not.toBe(id);
  expect(store.results[0]!.name).toBe('单独下载测试 #1');
});

test('the timers of tests end with the page', async () => {
  const stop = vi.spyOn(SyncManager.getInstance(), 'forceStopSync');
  store.toggleMonitoring();
  press('快速连续操作');
  press('强制停止');
  store.close();
  await pass(1000);
  expect(vi.getTimerCount()).toBe(0);
  expect(stop).not.toHaveBeenCalled();
});
