import { beforeEach, expect, test, vi } from 'vitest';
import { toast } from '#core/ports.ts';
import { SyncStatus } from '#core/schema/bookkeeping.ts';
import { openTestRealm, type TestRealm } from '#core/testing/openTestRealm.ts';
import { getLastDayOfWeek } from './week.ts';
import { weekStartStore } from './weekStartStore.ts';

const error = vi.fn();
let opened: TestRealm;

beforeEach(async () => {
  error.mockClear();
  toast.fill({ error, success: vi.fn(), info: vi.fn() });
  opened = await openTestRealm();
  weekStartStore.initialize(opened.preference);
});

test('the choice is kept for every device', () => {
  weekStartStore.setWeekStartDay(0);
  expect(weekStartStore.weekStartLabel).toBe('周日');
  expect(getLastDayOfWeek()).toBe(6);
  expect(opened.preference.weekStartDay).toBe(0);
  expect(opened.preference.syncInfo?.status).toBe(SyncStatus.PENDING);
  expect(error).not.toHaveBeenCalled();
});

test('without a preference record nothing changes, and the user is told', () => {
  opened.realm.write(() => opened.realm.delete(opened.preference));
  weekStartStore.setWeekStartDay(6);
  expect(weekStartStore.weekStartDay).toBe(1);
  expect(getLastDayOfWeek()).toBe(0);
  expect(error).toHaveBeenCalledWith({ text1: '网络异常，请稍后重试' });
});

test.each([
  [null, 1],
  [{}, 1],
  [{ weekStartDay: 3 }, 1],
  [{ weekStartDay: 0 }, 0],
  [{ weekStartDay: 6 }, 6],
])('a user with %j has weeks from day %i', (preference, day) => {
  weekStartStore.initialize({ weekStartDay: 6 });
  weekStartStore.initialize(preference);
  expect(weekStartStore.weekStartDay).toBe(day);
});

test('a choice made on another device arrives', () => {
  weekStartStore.onPreferenceUpdated({ weekStartDay: 6 });
  weekStartStore.onPreferenceUpdated(null);
  expect([weekStartStore.weekStartDay, getLastDayOfWeek()]).toEqual([6, 5]);
});
