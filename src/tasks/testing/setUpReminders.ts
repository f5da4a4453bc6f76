// A device that rings, and the account whose tasks it rings for, at a time of the test's choice.
import { vi } from 'vitest';
import { openTestRealm, type TestRealm } from '#core/testing/openTestRealm.ts';
import { fillSession } from '#core/testing/fillSession.ts';
import type { MemoryDevice } from '#platform/device/memory/memoryDevice.ts';
import { fillRingingDevice } from './ringing.ts';

export interface ReminderTest {
  setup: TestRealm;
  memory: MemoryDevice;
  /** Who is signed in; tests may change it. */
  account: { uid: string };
}

/** The test gives the clock back: `vi.useRealTimers()`. */
export async function setUpReminders(now: Date): Promise<ReminderTest> {
  vi.useFakeTimers({ toFake: ['Date'], now });
  const memory = await fillRingingDevice();
  const setup = await openTestRealm();
  const account = { uid: setup.user._id };
  fillSession(() => account.uid);
  return { setup, memory, account };
}
