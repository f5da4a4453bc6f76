import { expect, test } from 'vitest';
import { userStore } from '#account/userStore.ts';
import { device, type WidgetContent, type Widgets } from '#platform/device/device.ts';
import { createMemoryDevice } from '#platform/device/memory/memoryDevice.ts';
import { clearAfterAccount } from './refreshWidget.ts';

const schedule = () =>
  device.notifications.schedule({
    id: 'T1',
    title: 'Kestova',
    body: '交房租',
    channelId: 'TaskReminder',
    data: {},
    timestamp: Date.now() + 60_000,
  });

test('an account that gives way to another one takes its reminders and its home screen along', async () => {
  const shown: WidgetContent[] = [];
  const widgets = { show: (content: WidgetContent) => void shown.push(content) } as Widgets;
  device.fill({ ...createMemoryDevice(), widgets });
  const { notifications } = device;
  const end = clearAfterAccount();
  await schedule();
  userStore.setBoth('visitor', 'token');
  userStore.setBoth('visitor', 'newer token');
  expect(await notifications.getPending()).toHaveLength(1);
  expect(shown).toEqual([]);

  userStore.setBoth('formal', 'token');
  await expect.poll(() => notifications.getPending()).toEqual([]);
  expect(shown).toEqual([{ weekStart: 1, days: {} }]);
  end();
});

test('an account that another window has signed in to keeps its reminders', async () => {
  const memory = createMemoryDevice();
  device.fill(memory);
  userStore.setBoth('65a000000000000000000001', 'token');
  await userStore.reload();
  const end = clearAfterAccount();
  await schedule();

  const qbid = '65a000000000000000000002';
  memory.keyValue.entries.set('user-storage', JSON.stringify({ state: { qbid } }));
  await userStore.reload();
  expect(userStore.qbid).toBe(qbid);
  await new Promise(setImmediate);
  expect(await memory.notifications.getPending()).toHaveLength(1);
  end();
});
