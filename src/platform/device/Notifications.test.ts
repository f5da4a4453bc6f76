import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { alarm, withMissedTime } from '#platform/device/browser/browserNotifications.ts';
import { memoryPendingNotifications } from '#platform/device/memory/memoryNotifications.ts';
import { NotificationSchedule, type TriggerNotification } from './Notifications.ts';

const START = new Date(2025, 2, 7, 9, 0).getTime();
const MINUTE = 60_000;
const DAY = 24 * 60 * MINUTE;

const pending = memoryPendingNotifications();
const show = vi.fn<(notification: TriggerNotification) => Promise<void>>();
let endRun = () => {};

/** The app's start on the same device: what is pending is still there, timers are not. */
function start(): NotificationSchedule {
  endRun();
  const setAlarm = alarm(() => void schedule.showDue().catch(() => {}));
  const schedule = new NotificationSchedule({ pending, show, now: () => Date.now(), setAlarm });
  endRun = () => setAlarm(null);
  void schedule.showDue();
  return schedule;
}

const reminder = (id: string, timestamp: number, body = id): TriggerNotification => ({
  id,
  title: 'Kestova',
  body,
  channelId: 'TaskReminder',
  data: {},
  timestamp,
});
/** The texts of what was shown, in order. */
const shown = () => show.mock.calls.map(([{ body }]) => body);

beforeEach(async () => {
  vi.useFakeTimers({ now: START });
  show.mockReset().mockResolvedValue();
  await pending.clear();
});
afterEach(() => {
  endRun();
  vi.useRealTimers();
});

test('a notification with the same id replaces the pending one', async () => {
  const schedule = start();
  await schedule.schedule(reminder('a', START + 10 * MINUTE, 'old'));
  await schedule.schedule(reminder('a', START + 20 * MINUTE, 'new'));
  expect(await schedule.getPending()).toEqual([reminder('a', START + 20 * MINUTE, 'new')]);
  await vi.advanceTimersByTimeAsync(DAY);
  expect(shown()).toEqual(['new']);
});

test.each([START, START - 1, Number.NaN])('the instant %d is refused', async (timestamp) => {
  const schedule = start();
  await expect(schedule.schedule(reminder('a', timestamp))).rejects.toThrow('past');
  expect(await schedule.getPending()).toEqual([]);
});

test('each shows at its own instant, also beyond the longest timer of a browser', async () => {
  const schedule = start();
  await schedule.schedule(reminder('far', START + 25 * DAY));
  await schedule.schedule(reminder('near', START + 90_500));
  await schedule.schedule(reminder('cancelled', START + 91_000));
  await schedule.cancel('cancelled');
  await vi.advanceTimersByTimeAsync(90_499);
  expect(shown()).toEqual([]);
  await vi.advanceTimersByTimeAsync(1);
  expect(shown()).toEqual(['near']);
  await vi.advanceTimersByTimeAsync(25 * DAY - 90_501);
  expect(shown()).toEqual(['near']);
  await vi.advanceTimersByTimeAsync(1);
  expect(shown()).toEqual(['near', 'far']);
});

test('after days without the app, a series shows once: the last time that was missed', async () => {
  const schedule = start();
  for (const day of [2, 1, 3, 5])
    await schedule.schedule({ ...reminder(`day ${day}`, START + day * DAY), series: 'a' });
  await schedule.schedule(reminder('other', START + DAY));
  endRun();
  vi.setSystemTime(START + 4 * DAY);
  start();
  await vi.advanceTimersByTimeAsync(0);
  expect(shown().toSorted()).toEqual(['day 3', 'other']);
});

test('after a restart the missed ones show at once and the others in time', async () => {
  const schedule = start();
  await schedule.schedule(reminder('missed', START + 5 * MINUTE));
  await schedule.schedule(reminder('later', START + DAY));
  endRun();
  vi.setSystemTime(START + 60 * MINUTE);
  start();
  await vi.advanceTimersByTimeAsync(0);
  expect(shown()).toEqual(['missed']);
  await vi.advanceTimersByTimeAsync(DAY);
  expect(shown()).toEqual(['missed', 'later']);
});

test('one that could not be shown is kept for the next start', async () => {
  const schedule = start();
  await schedule.schedule(reminder('a', START + MINUTE));
  show.mockRejectedValueOnce(new Error('no worker'));
  await vi.advanceTimersByTimeAsync(DAY);
  expect(show).toHaveBeenCalledTimes(1);
  start();
  await vi.advanceTimersByTimeAsync(0);
  expect(show).toHaveBeenCalledTimes(2);
});

test('a late notification names the time that it was meant for', () => {
  const notification = reminder('a', START, 'Tea');
  expect(withMissedTime(notification, START + MINUTE)).toBe('Tea');
  expect(withMissedTime(notification, START + DAY)).toBe('Tea\n提醒时间：03月07日 09:00');
});
