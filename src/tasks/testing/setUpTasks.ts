// The task engine as a test file finds it before each of its tests: an empty database, a clock that stands still.
import { afterEach, beforeEach, vi } from 'vitest';
import { openTestRealm, type TestRealm } from '#core/testing/openTestRealm.ts';
import { taskEvents, type TaskEvent } from '#tasks/taskEvents.ts';
import { fillRingingDevice, ordersDone, pendingNotifications } from './ringing.ts';

interface TestEngine extends TestRealm {
  /** What was told since the test began, or since it emptied the list. */
  events: TaskEvent[];
  /** When each task will ring, by its id. */
  rings: () => Promise<Map<string, Date>>;
}

/** The properties are those of the running test. `now` is local, such as "2025-03-07 08:00". */
export function setUpTasks(now: string): TestEngine {
  const engine = {} as TestEngine;
  let stop: () => void;
  beforeEach(async () => {
    vi.useFakeTimers({ toFake: ['Date'], now: new Date(now) });
    const events: TaskEvent[] = [];
    stop = taskEvents.on((event) => events.push(event));
    await fillRingingDevice();
    Object.assign(engine, await openTestRealm(), { events, rings });
  });
  afterEach(async () => {
    stop();
    // Orders to the device go by the clock of the test.
    await ordersDone();
    vi.useRealTimers();
  });
  return engine;
}

async function rings(): Promise<Map<string, Date>> {
  const notifications = await pendingNotifications();
  return new Map(notifications.map(({ id, timestamp }) => [id, new Date(timestamp)]));
}
