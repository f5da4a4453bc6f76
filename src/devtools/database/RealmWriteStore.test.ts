/*
 * Runs the store against a test database and a fake clock, so the waits of the comparison pass
 * without real time. The tests drive the store's public methods, then check its results, the
 * latest toast or the task titles in the database.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { Task } from '#core/schema/Task.ts';
import { openTestRealm, type TestRealm } from '#core/testing/openTestRealm.ts';
import { toastStore } from '#ui/overlays/showToast.ts';
import { RealmWriteStore } from './RealmWriteStore.ts';

let owner: TestRealm;
let store: RealmWriteStore;

beforeEach(async () => {
  vi.useFakeTimers();
  owner = await openTestRealm();
  store = new RealmWriteStore({ ...owner, api: null! });
  return () => void vi.useRealTimers();
});

const titles = () => owner.realm.objects(Task).items.map(({ title }) => title.replace(/ - .*/, ''));
const lastToast = () => toastStore.toasts.at(-1)!.detail;

test('writes are counted as long as the page is open, and cleared without the tasks of the comparison', async () => {
  // The first batch takes ids 1 to 3 and the second 4 to 8; `writes` holds the second alone, while
  // all 8 tasks stay in the database.
  store.testDirectRealmWrite(3);
  store.testDirectRealmWrite(5);
  expect(store.writes.map(({ id, success }) => [id, success])).toEqual(
    [4, 5, 6, 7, 8].map((id) => [id, true]),
  );
  expect(lastToast()).toBe('全部 5 个任务创建成功!');
  expect(store.testTasks).toHaveLength(8);

  const comparison = store.testNestedWriteTransaction();
  // Refused: the comparison set `isRunning` before its first await.
  store.testDirectRealmWrite(3);
  await vi.runAllTimersAsync();
  await comparison;
  store.clearTestTasks();
  expect(titles()).toEqual([
    '[错误用法触发] 触发任务',
    '[错误用法] 监听器任务',
    '[正确用法触发] 触发任务',
    '[正确用法] 直接任务',
  ]);
});

test('listeners are called after the commit, so both of them may write', async () => {
  void store.testNestedWriteTransaction();
  // Covers both waits, 100 and 200 ms.
  await vi.advanceTimersByTimeAsync(1000);
  expect(store.comparison).toMatchObject([{ success: true }, { success: true, taskId: '正确处理无错误' }]);
  expect(lastToast()).toBe('没有触发预期的嵌套事务错误');
});

test('a closed database fails each write, and says so', async () => {
  await owner.realm.close();
  store.testDirectRealmWrite(3);
  expect(store.writes).toMatchObject(Array(3).fill({ success: false, error: 'the database is closed' }));
  expect(lastToast()).toBe('成功: 0, 失败: 3');
});

test('nothing of a comparison outlives the page', async () => {
  const comparison = store.testNestedWriteTransaction();
  await vi.advanceTimersByTimeAsync(50);
  store.close();
  // The clock isn't advanced here, so this resolves only if closing cuts the waits short.
  await comparison;
  expect(vi.getTimerCount()).toBe(0);
  const before = titles();
  // A change to a task would wake a leftover listener that hasn't answered yet, and its write
  // would add a title.
  owner.realm.write(() => (owner.realm.objects(Task).items[0]!.detail = 'changed'));
  await vi.advanceTimersByTimeAsync(1000);
  expect(titles()).toEqual(before);
});
