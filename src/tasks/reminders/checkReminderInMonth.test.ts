import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { updateTaskDoc } from '#core/records/taskDocs.ts';
import type { Task } from '#core/schema/Task.ts';
import { deleteOneTask, updateTaskStatusPure } from '#tasks/recurring/changeTask.ts';
import { pendingNotifications } from '#tasks/testing/ringing.ts';
import { type ReminderTest, setUpReminders } from '#tasks/testing/setUpReminders.ts';
import { addTask } from '#tasks/testing/taskFixtures.ts';
import { checkedAndCleanNotification, checkReminderInMonth } from './checkReminderInMonth.ts';
import { cleanTaskNotification } from './taskNotifications.ts';

const TEN_BEFORE = { type: 1, data: 10 };

let setup: ReminderTest['setup'];
let memory: ReminderTest['memory'];
let account: ReminderTest['account'];

beforeEach(async () => {
  ({ setup, memory, account } = await setUpReminders(new Date(2025, 2, 7, 12)));
});
afterEach(() => vi.useRealTimers());

const scan = (isForced = true) => checkReminderInMonth(setup.realm, setup.user, isForced);

/** What another device changed comes without an order to this one. */
const change = (task: Task, changes: Parameters<typeof updateTaskDoc>[1]) =>
  setup.realm.write(() => updateTaskDoc(task, changes));

const clock = (timestamp: number) => new Date(timestamp).toTimeString().slice(0, 5);

const pending = async (): Promise<string[]> =>
  (await pendingNotifications()).map(({ body, timestamp }) => `${body} ${clock(timestamp)}`).sort();

test('a task rings once at its minute and says which one it is', async () => {
  memory.notifications.alarmSounds = ['content://alarm/1'];
  const task = addTask('2025-03-08 14:00', { reminderConfig: TEN_BEFORE });
  expect(await pending()).toEqual(['跑步 13:50']);
  vi.setSystemTime(new Date(2025, 2, 8, 13, 50));
  expect(await memory.notifications.getShown()).toEqual([
    {
      id: task._id,
      title: 'Kestova',
      body: '跑步',
      channelId: 'TaskReminder',
      data: { type: 'TASK', _id: task._id },
      timestamp: Date.now(),
      isOngoing: true,
      isOnLockScreen: true,
      lightsUpScreen: true,
    },
  ]);
  expect(memory.notifications.getChannel('TaskReminder')).toMatchObject({
    name: '任务通知',
    sound: 'content://alarm/1',
    lightColor: '#ff0000',
  });
});

test('a whole day tells the phone its clock time, by which it rings in any time zone', async () => {
  addTask('2025-03-09', { reminderConfig: { type: 2, data: 1, time: '20:15' } });
  addTask('2025-03-08 14:00', { reminderConfig: TEN_BEFORE });
  expect((await pendingNotifications()).map((notification) => notification.clock)).toEqual([
    '2025-03-08 20:15',
    undefined,
  ]);
});

test("a phone that can't name its sounds still gets the channel, without which it shows nothing", async () => {
  memory.notifications.getAlarmSounds = () => Promise.reject(new Error('unreadable'));
  addTask('2025-03-08 14:00', { reminderConfig: TEN_BEFORE });
  expect(await pending()).toHaveLength(1);
  expect(memory.notifications.getChannel('TaskReminder')).toMatchObject({ name: '任务通知' });
});

test.each([2, 3])('a task of status %i is silent until it is opened again', async (status) => {
  const task = addTask('2025-03-08 14:00', { reminderConfig: TEN_BEFORE });
  updateTaskStatusPure(task, status);
  expect(await pending()).toEqual([]);
  await scan();
  expect(await pending()).toEqual([]);
  updateTaskStatusPure(task, 1);
  expect(await pending()).toEqual(['跑步 13:50']);
});

test('the scan schedules what came from other devices, and only for the next 30 days', async () => {
  const reminderConfig = { type: 1, data: 0 };
  const tasks = ['2025-03-08 14:00', '2025-04-06 11:00', '2025-04-06 13:00', '2025-03-20'].map((when) =>
    addTask(when, { reminderConfig: when.length > 10 ? reminderConfig : { type: 2, data: 1 } }),
  );
  await cleanTaskNotification();
  const stamps = tasks.map(({ updatedAt }) => updatedAt);
  vi.setSystemTime(new Date(2025, 2, 7, 12, 1));
  await scan();
  expect(await pending()).toEqual(['跑步 08:00', '跑步 11:00', '跑步 14:00']);
  // Nothing differed, so nothing was stamped.
  expect(tasks.map(({ updatedAt }) => updatedAt)).toEqual(stamps);
});

test('the scan follows tasks that another device moved, renamed, finished, silenced or deleted', async () => {
  const reminderConfig = TEN_BEFORE;
  const add = (title: string) => addTask('2025-03-08 14:00', { title, reminderConfig });
  const moved = add('moved');
  const far = add('far');
  const past = add('past');
  const renamed = add('old name');
  const [finished, silent, deleted] = [add('finished'), add('silent'), add('deleted')];
  add('untouched');
  change(moved, { time: new Date(2025, 2, 8, 15) });
  change(far, { time: new Date(2025, 7, 8, 16) });
  change(past, { time: new Date(2025, 2, 7, 9) });
  change(renamed, { title: 'new name' });
  change(finished, { status: 2 });
  change(silent, { reminderConfig: {} });
  change(deleted, { docStatus: 99 });
  expect(await pending()).toHaveLength(8);
  await checkedAndCleanNotification();
  await scan();
  expect(await pending()).toEqual(['far 15:50', 'moved 14:50', 'new name 13:50', 'untouched 13:50']);
  expect(moved.reminderConfig.reminderDate).toEqual(new Date(2025, 2, 8, 14, 50));
});

test('an instant that has passed does not ring again', async () => {
  addTask('2025-03-07', { reminderConfig: { type: 2, data: 0, time: '12:30' } });
  expect(await pending()).toEqual(['跑步 12:30']);
  vi.setSystemTime(new Date(2025, 2, 7, 13));
  expect(await memory.notifications.getShown()).toHaveLength(1);
  await scan();
  expect(await pending()).toEqual([]);
  expect(await memory.notifications.getShown()).toHaveLength(1);
});

test('what is showing goes once another device has finished or deleted its task', async () => {
  const [finished, deleted] = ['finished', 'deleted', 'open'].map((title) =>
    addTask('2025-03-07 14:00', { title, reminderConfig: TEN_BEFORE }),
  );
  await pending();
  vi.setSystemTime(new Date(2025, 2, 7, 13, 50));
  expect(await memory.notifications.getShown()).toHaveLength(3);
  change(finished!, { status: 2 });
  change(deleted!, { docStatus: 99 });
  await checkedAndCleanNotification();
  expect((await memory.notifications.getShown()).map(({ body }) => body)).toEqual(['open']);
});

test('a days-before reminder written in another zone is not corrected', async () => {
  const task = addTask('2025-03-09', { reminderConfig: { type: 2, data: 0 } });
  const elsewhere = { ...task.reminderConfig, reminderDate: new Date(2025, 2, 9, 20) };
  change(task, { reminderConfig: elsewhere });
  await cleanTaskNotification();
  await scan();
  expect(await pending()).toEqual(['跑步 08:00']);
  expect(task.reminderConfig).toEqual(elsewhere);
});

test.each([
  ['signs out', () => void cleanTaskNotification()],
  ['changes the account', () => void (account.uid = 'another')],
  ['deletes the task', (task: Task) => deleteOneTask(setup.realm, task)],
])('nothing comes back when the user %s during a scan', async (_, act) => {
  const tasks = [13, 14, 15].map((hour) =>
    addTask(`2025-03-08 ${hour}:00`, { title: String(hour), reminderConfig: TEN_BEFORE }),
  );
  await cleanTaskNotification();
  vi.spyOn(memory.notifications, 'requestPermission').mockImplementationOnce(async () => {
    act(tasks[1]!);
    return 'granted';
  });
  await scan();
  expect(await pending()).not.toContain('14 13:50');
});

test('a scan that nobody forces waits five minutes after the last one', async () => {
  addTask('2025-03-08 14:00', { reminderConfig: TEN_BEFORE });
  await scan();
  await cleanTaskNotification();
  vi.setSystemTime(Date.now() + 299_999);
  await scan(false);
  expect(await pending()).toEqual([]);
  vi.setSystemTime(Date.now() + 1);
  await scan(false);
  expect(await pending()).toEqual(['跑步 13:50']);
});

test('a refused notification leaves no old one behind', async () => {
  const task = addTask('2025-03-08 14:00', { reminderConfig: TEN_BEFORE });
  await pending();
  vi.spyOn(console, 'warn').mockImplementation(() => {});
  vi.spyOn(memory.notifications, 'schedule').mockRejectedValue(new Error('refused'));
  change(task, { time: new Date(2025, 2, 8, 16) });
  await scan();
  expect(await pending()).toEqual([]);
});
