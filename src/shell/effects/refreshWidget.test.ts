import { expect, test } from 'vitest';
import { userStore } from '#account/userStore.ts';
import { device, type WidgetContent, type Widgets } from '#platform/device/device.ts';
import { createMemoryDevice } from '#platform/device/memory/memoryDevice.ts';
import { clearAfterAccount } from './refreshWidget.ts';

test('an account that gives way to another one takes its reminders and its home screen along', async () => {
  const shown: WidgetContent[] = [];
  const widgets = { show: (content: WidgetContent) => void shown.push(content) } as Widgets;
  device.fill({ ...createMemoryDevice(), widgets });
  const { notifications } = device;
  const schedule = () =>
    notifications.schedule({
      id: 'T1',
      title: 'Kestova',
      body: '交房租',
      channelId: 'TaskReminder',
      data: {},
      timestamp: Date.now() + 60_000,
    });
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
