import { beforeEach, expect, test, vi } from 'vitest';
import type { TriggerNotification } from '#platform/device/Notifications.ts';
import { androidNotifications, type RemindersBridge } from './androidNotifications.ts';

beforeEach(() => void vi.stubGlobal('addEventListener', () => {}));

const LATER = Date.now() + 60_000;
const CHANNEL = { id: 'TaskReminder', name: '任务通知' };

const notification = (id: number): TriggerNotification => ({
  id: String(id),
  title: 'Kestova',
  body: '吃药',
  channelId: CHANNEL.id,
  data: {},
  timestamp: LATER,
});

/** A phone that needs a millisecond for each answer. */
function slowPhone() {
  const calls: string[] = [];
  const answers: Record<string, string> = {
    permission: 'granted',
    alarmSounds: '["content://alarm/1"]',
    pending: JSON.stringify([notification(0), { ...notification(-1), timestamp: 1 }]),
  };
  const bridge = new Proxy({} as RemindersBridge, {
    get: (_, name: string) => () => {
      calls.push(name);
      const end = performance.now() + 1;
      while (performance.now() < end);
      return answers[name];
    },
  });
  return { calls, notifications: androidNotifications(bridge) };
}

test('hundreds of reminders cost one call each, and the page goes on meanwhile', async () => {
  const { calls, notifications } = slowPhone();
  let turnsOfOthers = 0;
  const beat = setInterval(() => turnsOfOthers++);
  for (let id = 1; id <= 300; id++) {
    // One after the other, as the engine does it.
    await notifications.getAlarmSounds();
    await notifications.createChannel(CHANNEL);
    await notifications.schedule(notification(id));
    await notifications.getPending();
  }
  clearInterval(beat);
  expect(calls.filter((name) => name !== 'schedule').toSorted()).toEqual([
    'alarmSounds',
    'createChannel',
    'pending',
  ]);
  expect(calls).toHaveLength(303);
  expect(turnsOfOthers).toBeGreaterThan(10);
  expect(await notifications.getPending()).toHaveLength(301);
  await notifications.cancel('7');
  expect(await notifications.getPending()).toHaveLength(300);
  await notifications.cancelAll();
  expect(await notifications.getPending()).toEqual([]);
});
