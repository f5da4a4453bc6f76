import { beforeEach, expect, test, vi } from 'vitest';
import { toast } from '#core/ports.ts';
import { openTestRealm, type TestRealm } from '#core/testing/openTestRealm.ts';
import { taskOrderStore } from './taskOrderStore.ts';
import { getRankDir } from './taskSort.ts';

const error = vi.fn();
let setup: TestRealm;

beforeEach(async () => {
  error.mockClear();
  toast.fill({ error, success: vi.fn(), info: vi.fn() });
  setup = await openTestRealm();
  taskOrderStore.initialize(setup.preference);
});

test('a choice is kept, sorts the lists and is told once', () => {
  const heard: number[] = [];
  const end = taskOrderStore.subscribe(() => heard.push(getRankDir()));
  taskOrderStore.setCreatedAsc(true);
  // The same value comes back from the record.
  taskOrderStore.onPreferenceUpdated(setup.preference);
  taskOrderStore.onPreferenceUpdated(null);
  expect(heard).toEqual([-1]);
  expect(setup.preference.taskCreatedAsc).toBe(true);
  taskOrderStore.onPreferenceUpdated({ taskCreatedAsc: null });
  end();
  taskOrderStore.onPreferenceUpdated({ taskCreatedAsc: true });
  expect(heard).toEqual([-1, 1]);
});

test('without a preference record nothing changes, and the user is told', () => {
  setup.realm.write(() => setup.realm.delete(setup.preference));
  taskOrderStore.setCreatedAsc(true);
  expect([taskOrderStore.createdAsc, getRankDir()]).toEqual([false, 1]);
  expect(error).toHaveBeenCalledOnce();
});
