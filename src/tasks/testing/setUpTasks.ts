// The task engine as a test file finds it before each of its tests: an empty database, a clock that stands still.
import { afterEach, beforeEach, vi } from 'vitest';
import { openTestRealm, type TestRealm } from '#core/testing/openTestRealm.ts';
import { taskEvents, type TaskEvent } from '#tasks/taskEvents.ts';
import { fillNotificationPort } from './taskFixtures.ts';

interface TestEngine extends TestRealm {
  /** What was told since the test began, or since it emptied the list. */
  events: TaskEvent[];
  /** The notifications that are scheduled, by task id. */
  scheduled: Map<string, Date>;
}

/** The properties are those of the running test. `now` is local, such as "2025-03-07 08:00". */
export function setUpTasks(now: string): TestEngine {
  const engine = {} as TestEngine;
  let stop: () => void;
  beforeEach(async () => {
    vi.useFakeTimers({ toFake: ['Date'], now: new Date(now) });
    const events: TaskEvent[] = [];
    stop = taskEvents.on((event) => events.push(event));
    Object.assign(engine, await openTestRealm(), { events, scheduled: fillNotificationPort() });
  });
  afterEach(() => {
    stop();
    vi.useRealTimers();
  });
  return engine;
}
