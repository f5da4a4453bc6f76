import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { Shared } from '#core/shared/Shared.ts';
import { openTestRealm, type TestRealm } from '#core/testing/openTestRealm.ts';
import { device } from '#platform/device/device.ts';
import { createMemoryDevice } from '#platform/device/memory/memoryDevice.ts';
import { taskEvents } from '#tasks/taskEvents.ts';
import { subscribeTaskEventEffects } from './subscribeTaskEventEffects.ts';

const [FINISHED, OPEN] = [2, 1];
const noticed: string[] = [];
let preference: TestRealm['preference'];
let realm: TestRealm['realm'];
let end: () => void;

beforeEach(async () => {
  const phone = createMemoryDevice();
  phone.haptics.trigger = () => noticed.push('shake');
  device.fill(phone);
  ({ preference, realm } = await openTestRealm());
  Shared.perference = preference;
  Shared.sound = { duration: 1, channelCount: 1, play: () => noticed.push('sound'), release() {} };
  noticed.length = 0;
  end = subscribeTaskEventEffects();
});
afterEach(() => {
  end();
  Shared.sound = null;
  Shared.perference = null;
  vi.restoreAllMocks();
});

test.each([
  [FINISHED, {}, {}, ['sound', 'shake']],
  [OPEN, {}, {}, ['shake']],
  [FINISHED, { batch: true }, {}, []],
  [FINISHED, {}, { disableCompleteSound: true }, ['shake']],
  [FINISHED, {}, { disableTaskStatusChangeFeedback: true }, ['sound']],
] as const)('a change to status %i with %j and the settings %j: %j', (to, more, settings, expected) => {
  realm.write(() => Object.assign(preference, settings));
  taskEvents.emit({ type: 'statusChanged', taskId: '', from: OPEN, to, ...more });
  expect(noticed).toEqual(expected);
});
