/*
 * Follows the notifications of a daily series over days in which the app stays closed. Each test
 * adds a series, lets `refresh` plan its rings, moves the clock and then reads what is shown or
 * still pending. Changes by the user go through the services and take effect on the notifications
 * with the next `refresh`, so the tests check the three scans together and not one by one.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { RepeatType } from '#core/dates/repeat/repeatInfo.ts';
import { device, type SystemSettings } from '#platform/device/device.ts';
import { memoryPendingNotifications } from '#platform/device/memory/memoryNotifications.ts';
import { NotificationSchedule, type TriggerNotification } from '#platform/device/Notifications.ts';
import { RecurringService } from '#tasks/recurring/RecurringService.ts';
import type { TaskRef } from '#tasks/TaskRef.ts';
import { TaskService } from '#tasks/TaskService.ts';
import { TaskStatus } from '#tasks/taskStatus.ts';
import { pendingNotifications } from '#tasks/testing/ringing.ts';
import { type ReminderTest, setUpReminders } from '#tasks/testing/setUpReminders.ts';
import { addSeries, scheduleOf } from '#tasks/testing/taskFixtures.ts';
import { checkedAndCleanNotification, checkReminderInMonth } from './checkReminderInMonth.ts';
import { ringSeriesAhead, storePressedOccurrence } from './seriesAhead.ts';
import { cleanTaskNotification, getAllNoti } from './taskNotifications.ts';

const DAILY = { repeat: RepeatType.Daily };
const ON_TIME = { type: 1, data: 0 };

let setup: ReminderTest['setup'];
let memory: ReminderTest['memory'];
let account: ReminderTest['account'];

beforeEach(async () => {
  ({ setup, memory, account } = await setUpReminders(new Date(2025, 2, 7, 8)));
});
afterEach(() => vi.useRealTimers());

/** What a sync and the way to the background do, one after the other. */
async function refresh() {
  await checkedAndCleanNotification();
  // Forced, since two refreshes at the same clock time lie within the shortest interval and the
  // second scan would be skipped.
  await checkReminderInMonth(setup.realm, setup.user, true);
  await ringSeriesAhead(setup.realm, account.uid);
}

/**
 * The Swedish locale writes "2025-03-07 09:00:00", of which characters 5 to 16 leave "03-07
 * 09:00".
 */
const texts = (notifications: readonly { body: string; timestamp: number }[]) =>
  notifications
    .toSorted((a, b) => a.timestamp - b.timestamp)
    .map(({ body, timestamp }) => `${body} ${new Date(timestamp).toLocaleString('sv').slice(5, 16)}`);

// In the second row the occurrence of the 7th would have rung on the 6th, which is past. The first
// ring, on the 7th at 20:00, belongs to the 8th.
test.each([
  ['2025-03-07 09:00', ON_TIME, '03-07 09:00', '03-26 09:00'],
  ['2025-03-07', { type: 2, data: 1, time: '20:00' }, '03-07 20:00', '03-26 20:00'],
])(
  'a daily series from %s rings 20 times in 20 days without the app',
  async (when, reminderConfig, first, last) => {
    addSeries(when, DAILY, { reminderConfig });
    addSeries(when, DAILY, { title: 'silent' });
    await refresh();
    // Planning again must not double anything: the counts below are those of a single run.
    await refresh();
    vi.setSystemTime(new Date(2025, 2, 27, 8));
    const shown = await memory.notifications.getShown();
    expect(shown).toHaveLength(20);
    expect(texts(shown)).toMatchObject({ 0: `跑步 ${first}`, 19: `跑步 ${last}` });
    // The 27th at 09:00 or 20:00 is still to come at 08:00, so it counts here and not among the
    // shown: 20 and 10 make 30 rings.
    expect(await getAllNoti()).toHaveLength(10);

    const pressed = shown.at(-1)!;
    const task = storePressedOccurrence(pressed.data);
    // The stored task takes the id that its notification already bears, so the clean-up can find
    // the task by the id of what is shown.
    expect(task?._id).toBe(pressed.id);
    // Pressed twice, it gives the task of the first press and stores no second one.
    expect(storePressedOccurrence(pressed.data)).toBe(task);
  },
);

test('a browser that was closed for days rings once for a series, of which it stored some days itself', async () => {
  addSeries('2025-03-07 09:00', DAILY, { reminderConfig: ON_TIME });
  await refresh();
  const shown: TriggerNotification[] = [];
  const browser = new NotificationSchedule({
    pending: memoryPendingNotifications(),
    show: async (notification) => void shown.push(notification),
    now: () => Date.now(),
    // No alarm goes off, so nothing is shown before `showDue` is called.
    setAlarm: () => {},
  });
  for (const notification of await getAllNoti()) await browser.schedule(notification);
  vi.setSystemTime(new Date(2025, 2, 13, 8));
  await browser.showDue();
  // Six rings are overdue, from the 7th to the 12th, and only the latest is shown. Stored days and
  // days planned ahead must therefore count as one series.
  expect(texts(shown)).toEqual(['跑步 03-12 09:00']);
});

test('a phone asks for the app before it falls silent', async () => {
  // The presence of system settings makes this device a phone; the request is expected there.
  device.fill({ ...memory, systemSettings: {} as SystemSettings });
  const requests = async () =>
    texts(await getAllNoti()).filter((text) => text.startsWith('请打开一次Kestova'));
  const { master } = addSeries('2025-03-07 09:00', DAILY, { reminderConfig: ON_TIME });
  await refresh();
  vi.setSystemTime(new Date(2025, 2, 8, 8));
  await refresh();
  // The refresh of the 8th moves the request of the 7th further away instead of adding a second.
  expect(await requests()).toEqual(['请打开一次Kestova，否则周期任务将停止提醒 04-06 12:00']);

  vi.setSystemTime(new Date(2025, 3, 7, 8));
  expect(texts(await memory.notifications.getShown()).at(-1)).toContain('请打开一次Kestova');
  // The app has now been opened, so the request that rang at noon on the 6th of April goes and a
  // later one takes its place.
  await refresh();
  expect(texts(await memory.notifications.getShown()).join()).not.toContain('请打开一次Kestova');
  expect(await requests()).toHaveLength(1);

  // Thirteen days away: the series ends by itself, so there is no silence to warn of.
  const endDate = new Date(2025, 3, 20);
  const schedule = scheduleOf('2025-03-07 09:00', DAILY, { endDate, reminderConfig: ON_TIME });
  TaskService.setSchedule({ id: master._id }, schedule);
  await refresh();
  expect(await requests()).toEqual([]);
});

const RINGS = ['03-16 09:00', '03-17 09:00', '03-18 09:00'];

// The days lie more than a week ahead, so the changes must reach rings that were planned long
// before. A change to one day leaves its neighbours alone, a change to the series reaches all
// three.
test.each<[string, (day: TaskRef, master: TaskRef) => unknown, string[]]>([
  ['changes nothing', () => {}, RINGS],
  ['deletes the 17th', (day) => TaskService.delete(day), [RINGS[0]!, RINGS[2]!]],
  ['finishes the 17th', (day) => TaskService.setStatus(day, TaskStatus.Finished), [RINGS[0]!, RINGS[2]!]],
  [
    'moves it to 10:00',
    (_, master) =>
      TaskService.setSchedule(master, scheduleOf('2025-03-07 10:00', DAILY, { reminderConfig: ON_TIME })),
    ['03-16 10:00', '03-17 10:00', '03-18 10:00'],
  ],
  ['silences it', (_, master) => TaskService.setSchedule(master, scheduleOf('2025-03-07 09:00', DAILY)), []],
])('the phone follows when the user %s', async (_, change, expected) => {
  const { rule, master } = addSeries('2025-03-07 09:00', DAILY, { reminderConfig: ON_TIME });
  await refresh();
  change({ recurringTaskId: rule._id, date: '2025-03-17' }, { id: master._id });
  await refresh();
  const pending = texts(await getAllNoti()).filter((text) => /03-1[678]/.test(text));
  expect(pending).toEqual(expected.map((ring) => `跑步 ${ring}`));
});

const RUNG = ['03-15 09:00', '03-16 09:00', '03-17 09:00'];

// At 10:00 on the 17th all three have rung and their tasks are still open. Only what the user
// settles may go: an open day stays, however old.
test.each<[string, (today: TaskRef, yesterday: TaskRef, rule: string) => unknown, string[]]>([
  ['changes nothing', () => {}, RUNG],
  ['finishes yesterday', (_, yesterday) => TaskService.setStatus(yesterday, 2), [RUNG[0]!, RUNG[2]!]],
  ['finishes all past days', (_, __, rule) => RecurringService.finishUntilYesterday(rule), [RUNG[2]!]],
  ['deletes today', (today) => TaskService.delete(today), RUNG.slice(0, 2)],
  [
    'moves today to tomorrow',
    (today) => TaskService.moveToDate(today, new Date(2025, 2, 18)),
    RUNG.slice(0, 2),
  ],
  ['deletes the series', (today) => TaskService.delete(today, 'all'), []],
])('what has rung stands until the task is done, moved or gone: the user %s', async (_, change, expected) => {
  const { rule } = addSeries('2025-03-07 09:00', DAILY, { reminderConfig: ON_TIME });
  await refresh();
  vi.setSystemTime(new Date(2025, 2, 17, 10));
  expect(texts(await memory.notifications.getShown()).slice(-3)).toEqual(RUNG.map((ring) => `跑步 ${ring}`));
  const dayOf = (date: string) => ({ recurringTaskId: rule._id, date });
  change(dayOf('2025-03-17'), dayOf('2025-03-16'), rule._id);
  await refresh();
  // Today's task moved to the 18th may ring again then, but its old notification has to leave
  // these three days.
  const standing = texts(await memory.notifications.getShown()).filter((text) => /03-1[567]/.test(text));
  expect(standing).toEqual(expected.map((ring) => `跑步 ${ring}`));
});

test('nothing comes back when the user signs out meanwhile', async () => {
  addSeries('2025-03-07 09:00', DAILY, { reminderConfig: ON_TIME });
  // Clears what adding the series has planned, so that whatever is pending at the end comes from
  // the run.
  await cleanTaskNotification();
  const run = ringSeriesAhead(setup.realm, account.uid);
  // The question for permission serves as the moment of the sign-out. The cancelling is not
  // awaited and the answer is still yes, so the run has to notice by itself that it must stop.
  vi.spyOn(memory.notifications, 'requestPermission').mockImplementationOnce(async () => {
    void cleanTaskNotification();
    return 'granted';
  });
  await run;
  expect(await pendingNotifications()).toEqual([]);
});
