/*
 * Saves tasks through `TaskService` with the permission answer faked, and collects the texts of
 * the toasts. `tellIfRefused` is never called here: it is reached through the task events, so the
 * tests also cover which events count as saving a reminder.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { toast } from '#core/ports.ts';
import { device, type SystemSettings } from '#platform/device/device.ts';
import type { NotificationPermission } from '#platform/device/Notifications.ts';
import { newObjectId } from '#platform/objectdb/objectId.ts';
import { taskEvents } from '#tasks/taskEvents.ts';
import { TaskService } from '#tasks/TaskService.ts';
import { type ReminderTest, setUpReminders } from '#tasks/testing/setUpReminders.ts';
import { addSeries, scheduleOf, whenFields } from '#tasks/testing/taskFixtures.ts';
import { tellIfRefused } from './ringPermission.ts';

const ON_TIME = { type: 1, data: 0 };
const IN_BROWSER = ['请在浏览器设置中允许通知'];

let memory: ReminderTest['memory'];
let told: (string | undefined)[];

beforeEach(async () => {
  ({ memory } = await setUpReminders(new Date(2025, 2, 7, 12)));
  told = [];
  // Every kind of toast lands in one list, so a message of the wrong kind or a second one shows up
  // as well.
  const tell = ({ text1 }: { text1?: string }) => void told.push(text1);
  toast.fill({ error: tell, success: tell, info: tell });
});
afterEach(() => vi.useRealTimers());

const answer = (permission: NotificationPermission) =>
  vi.spyOn(memory.notifications, 'requestPermission').mockResolvedValue(permission);

const create = (reminderConfig = {}) => {
  const fields = { title: '跑步', status: 1, level: 0, repeat: 0, ...whenFields('2025-03-08 09:00') };
  const result = TaskService.create({ task: { _id: newObjectId(), ...fields, reminderConfig } });
  // A failed create would also tell nothing, and the row that expects silence would pass for the
  // wrong reason.
  if (!result.ok) throw new Error(result.message);
  return { id: result.data._id };
};

taskEvents.on(tellIfRefused);

/**
 * `tellIfRefused` gives no promise to wait for. A timer fires after the promise callbacks that are
 * already queued, so the toast has been shown by then.
 */
const settled = () => new Promise((resolve) => setTimeout(resolve));

test.each<[string, () => unknown, string[]]>([
  ['a task with a reminder', () => create(ON_TIME), IN_BROWSER],
  ['a reminder of a task', () => TaskService.setReminder(create(), ON_TIME), IN_BROWSER],
  [
    'a reminder of a series',
    () => {
      const { master } = addSeries('2025-03-07 09:00', { repeat: 1 });
      // Same time and repeat as before; the reminder is what this schedule adds.
      const schedule = scheduleOf('2025-03-07 09:00', { repeat: 1 }, { reminderConfig: ON_TIME });
      TaskService.setSchedule({ id: master._id }, schedule);
    },
    IN_BROWSER,
  ],
  ['a task without one', () => create(), []],
])('who saves %s, with notifications refused, is told if it will stay silent', async (_, save, expected) => {
  answer('denied');
  save();
  await settled();
  expect(told).toEqual(expected);
});

test('a phone has settings of its own, and one that may ring says nothing', async () => {
  // An empty object is enough, because only its presence picks the text. The spread keeps the same
  // `notifications` object, so `answer` still reaches it.
  device.fill({ ...memory, systemSettings: {} as SystemSettings });
  answer('denied');
  const task = create(ON_TIME);
  await settled();
  expect(told).toEqual(['请在系统设置中允许通知']);
  answer('granted');
  TaskService.setReminder(task, { type: 1, data: 5 });
  await settled();
  // The one message is that of the refusal above.
  expect(told).toHaveLength(1);
});
