import { expect, test, vi } from 'vitest';
import { RepeatType } from '#core/dates/repeat/repeatInfo.ts';
import { session } from '#core/ports.ts';
import { openTestRealm } from '#core/testing/openTestRealm.ts';
import { device } from '#platform/device/device.ts';
import { createMemoryDevice } from '#platform/device/memory/memoryDevice.ts';
import { syncHandler } from '#sync/syncHandler.ts';
import { installTaskNotificationPort } from '#tasks/reminders/taskNotifications.ts';
import { addSeries } from '#tasks/testing/taskFixtures.ts';
import { followDays } from './followDays.ts';

const HOUR = 3_600_000;

test.each([
  { how: 'started anew', isRestarted: true },
  { how: 'brought back from the background', isRestarted: false },
])(
  'a daily reminder rings on every day without a network on which the app is $how',
  async ({ isRestarted }) => {
    vi.useFakeTimers({ now: new Date(2025, 2, 7, 8) });
    const phone = createMemoryDevice();
    device.fill(phone);
    const { user } = await openTestRealm();
    session.fill({ getUid: (): string => user._id } as Parameters<typeof session.fill>[0]);
    installTaskNotificationPort();
    // It never rejects, and gives no sign of what came of it.
    vi.spyOn(syncHandler, 'sync').mockResolvedValue();
    addSeries('2025-03-07 20:00', { repeat: RepeatType.Daily }, { reminderConfig: { type: 1, data: 0 } });

    let end = followDays();
    for (let day = 0; day < 9; day++) {
      phone.appState.set('active');
      await vi.advanceTimersByTimeAsync(HOUR);
      phone.appState.set('background');
      if (isRestarted) end();
      await vi.advanceTimersByTimeAsync(23 * HOUR);
      if (isRestarted) end = followDays();
    }
    end();
    const rung = (await phone.notifications.getShown()).map(({ timestamp }) => new Date(timestamp));
    expect(rung).toEqual([7, 8, 9, 10, 11, 12, 13, 14, 15].map((day) => new Date(2025, 2, day, 20)));
    vi.useRealTimers();
  },
);
