import { expect, test, vi } from 'vitest';
import { RepeatType } from '#core/dates/repeat/repeatInfo.ts';
import { currentOwner } from '#core/shared/SharedCommon.ts';
import { openTestRealm } from '#core/testing/openTestRealm.ts';
import { fillSession } from '#core/testing/fillSession.ts';
import { device } from '#platform/device/device.ts';
import { createMemoryDevice } from '#platform/device/memory/memoryDevice.ts';
import type { SyncRun } from '#sync/run/SyncRun.ts';
import { SyncManager } from '#sync/SyncManager.ts';
import { syncHandler } from '#sync/syncHandler.ts';
import { TaskService } from '#tasks/TaskService.ts';
import { pendingNotifications } from '#tasks/testing/ringing.ts';
import { addSeries, addTask, scheduleOf } from '#tasks/testing/taskFixtures.ts';
import { followDays } from './followDays.ts';
import { refreshReminders, refreshWidgetWhenLeft } from './refreshWidget.ts';
// Loaded on demand, which takes longer than the time of this test.
import './nextDays.ts';

const DAY = 86_400_000;

test('an app that lies open syncs on each new day, in front or not, however short ago it did so last', async () => {
  vi.useFakeTimers({ now: new Date(2025, 2, 7, 23, 59, 30) });
  const phone = createMemoryDevice();
  device.fill(phone);
  fillSession(() => 'ann');
  const sync = vi
    .spyOn(SyncManager.getInstance(), 'syncAll')
    .mockImplementation(async ({ onCompleted } = {}) => onCompleted?.({ userId: 'ann' } as SyncRun));
  const end = followDays();
  await vi.advanceTimersByTimeAsync(60_000);
  expect(sync).toHaveBeenCalledTimes(2);
  phone.appState.set('background');
  await vi.advanceTimersByTimeAsync(3 * DAY);
  expect(sync).toHaveBeenCalledTimes(5);
  end();
  vi.useRealTimers();
});

/** A phone with an account, at a time of the test's choice. */
async function withoutNetwork(now: Date) {
  vi.useFakeTimers({ now });
  const phone = createMemoryDevice();
  device.fill(phone);
  const { user } = await openTestRealm();
  fillSession(() => user._id);
  // It never rejects, and gives no sign of what came of it.
  vi.spyOn(syncHandler, 'sync').mockResolvedValue();
  return phone;
}

const ON_TIME = { type: 1, data: 0 };

test('a daily reminder rings for weeks on a device that lies open without a network, until its series is deleted', async () => {
  const phone = await withoutNetwork(new Date(2025, 2, 7, 8));
  const { rule } = addSeries('2025-03-07 20:00', { repeat: RepeatType.Daily }, { reminderConfig: ON_TIME });

  const end = followDays();
  await vi.advanceTimersByTimeAsync(50 * DAY);
  const rung = (await phone.notifications.getShown()).map(({ timestamp }) => new Date(timestamp));
  expect(rung).toEqual(Array.from({ length: 50 }, (_, day) => new Date(2025, 2, 7 + day, 20)));

  TaskService.delete({ recurringTaskId: rule._id, date: '2025-04-26' }, 'all');
  await vi.advanceTimersByTimeAsync(5000);
  expect(await phone.notifications.getPending()).toEqual([]);
  end();
  vi.useRealTimers();
});

test('a series that gets other days and loses its reminder is silent on all of them, without a network too', async () => {
  await withoutNetwork(new Date(2025, 2, 7, 8));
  const { master } = addSeries('2025-03-07 20:00', { repeat: RepeatType.Daily }, { reminderConfig: ON_TIME });
  const end = followDays();
  await vi.advanceTimersByTimeAsync(5000);
  expect(await pendingNotifications()).toHaveLength(30);
  TaskService.setSchedule({ id: master._id }, scheduleOf('2025-03-12 20:00', { repeat: RepeatType.Weekly }));
  await vi.advanceTimersByTimeAsync(5000);
  expect(await pendingNotifications()).toEqual([]);
  end();
  vi.useRealTimers();
});

test('what went with a lost list is silent once the app is left, though no full sync has followed', async () => {
  const phone = await withoutNetwork(new Date(2025, 2, 7, 8));
  const task = addTask('2025-03-07 20:00', { reminderConfig: ON_TIME });
  await refreshReminders();
  expect(await pendingNotifications()).toHaveLength(1);
  const { realm } = currentOwner();
  realm.write(() => realm.delete(task));
  const end = refreshWidgetWhenLeft();
  phone.appState.set('background');
  await vi.advanceTimersByTimeAsync(1000);
  expect(await pendingNotifications()).toEqual([]);
  end();
  vi.useRealTimers();
});

test('on a journey without a network, whole days ring by the clocks there', async () => {
  vi.stubEnv('TZ', 'Asia/Shanghai');
  await withoutNetwork(new Date('2025-03-07T20:00+08:00'));
  addTask('2025-03-09', { reminderConfig: { type: 2, data: 0, time: '08:00' } });
  addTask('2025-03-09 10:00', { reminderConfig: ON_TIME });
  const end = followDays();
  vi.stubEnv('TZ', 'Europe/Paris');
  await vi.advanceTimersByTimeAsync(120_000);
  const times = (await pendingNotifications()).map(({ timestamp }) => new Date(timestamp).toISOString());
  expect(times).toEqual(['2025-03-09T07:00:00.000Z', '2025-03-09T02:00:00.000Z']);
  end();
  vi.unstubAllEnvs();
  vi.useRealTimers();
});
