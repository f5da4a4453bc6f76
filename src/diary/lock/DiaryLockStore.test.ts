/*
 * Checks when the diary locks and when it stays open, using a clock that the tests move and a
 * device kept in memory. Absences are played by switching the app state, and settings are written
 * to a test database. A restart is a second store on the same device, so it knows of an earlier
 * unlocking only what was stored there.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { updateDiaryPasswordSettings } from '#core/records/preferenceDocs.ts';
import { SharedCommon } from '#core/shared/SharedCommon.ts';
import { openTestRealm, type TestRealm } from '#core/testing/openTestRealm.ts';
import { device } from '#platform/device/device.ts';
import { createMemoryDevice, type MemoryDevice } from '#platform/device/memory/memoryDevice.ts';
import { DiaryLockStore } from './DiaryLockStore.ts';
import { passwordService } from './passwordService.ts';

const MINUTE = 60_000;
const START = new Date('2026-03-10T08:00:00Z');

let phone: MemoryDevice;
let opened: TestRealm;

beforeEach(async () => {
  // Only `Date` is faked. `start` waits on a real `setTimeout`, which would never fire if timers
  // were faked too.
  vi.useFakeTimers({ now: START, toFake: ['Date'] });
  phone = createMemoryDevice();
  device.fill(phone);
  opened = await openTestRealm();
});
afterEach(() => vi.useRealTimers());

const passTime = (milliseconds: number) => vi.setSystemTime(Date.now() + milliseconds);

/**
 * The clock moves between the two states, so the store sees one time on leaving and another on
 * return. Zero still goes through both.
 */
function leaveFor(milliseconds: number): void {
  phone.appState.set('background');
  passTime(milliseconds);
  phone.appState.set('active');
}

function setTimeoutMinutes(minutes: number): void {
  opened.realm.write(() => updateDiaryPasswordSettings({ diaryLockTimeoutMinutes: minutes }));
}

/** As after a start of the app; resolves when the stored time has been read. */
async function start(): Promise<DiaryLockStore> {
  const store = new DiaryLockStore();
  store.initialize(opened.preference);
  store.followApp();
  // With a password the store has to begin locked and may open only after the stored time is read;
  // otherwise entries would show for a moment.
  if (store.hasPassword) expect(store.isLocked).toBe(true);
  // A timer fires after the promise callbacks already queued, which lets the reading from the
  // memory device finish.
  await new Promise((resolve) => setTimeout(resolve));
  return store;
}

/**
 * Password and timeout are set first, so that the new store starts with both.
 */
async function startWithPassword(minutes: number): Promise<DiaryLockStore> {
  await passwordService.setPassword('1234');
  setTimeoutMinutes(minutes);
  return start();
}

test('without a password nothing locks; one that arrives locks a device that never gave it', async () => {
  const store = await start();
  leaveFor(60 * MINUTE);
  expect(store.isLocked).toBe(false);
  await passwordService.setPassword('1234');
  store.onPreferenceUpdated(opened.preference);
  expect(store.isLocked).toBe(true);
});

// A timeout of 0 still forgives 4 seconds but not 5. A timeout of 5 minutes locks at exactly 5.
// The row with an hour of use and no absence shows that time spent in the app doesn't count.
test.each([
  { minutes: 0, usedFor: MINUTE, away: 4000, isLocked: false },
  { minutes: 0, usedFor: 0, away: 5000, isLocked: true },
  { minutes: 5, usedFor: MINUTE, away: 2 * MINUTE, isLocked: false },
  { minutes: 5, usedFor: MINUTE, away: 5 * MINUTE, isLocked: true },
  { minutes: 5, usedFor: 60 * MINUTE, away: 0, isLocked: false },
  // The clock was set back meanwhile.
  { minutes: 5, usedFor: 0, away: -MINUTE, isLocked: true },
])(
  'timeout $minutes, used for $usedFor ms, away for $away ms: locked $isLocked',
  async ({ minutes, usedFor, away, isLocked }) => {
    const store = await startWithPassword(minutes);
    await store.unlock();
    passTime(usedFor);
    leaveFor(away);
    expect(store.isLocked).toBe(isLocked);
  },
);

test('choosing a photo is no absence, but the next one is, also when the choice never ends', async () => {
  const store = await startWithPassword(0);
  await store.unlock();
  // Not awaited, because this promise never settles. The exemption must end with the first return
  // to the app, so the second absence locks.
  void store.stayOpenDuring(() => new Promise(() => {}));
  leaveFor(MINUTE);
  expect(store.isLocked).toBe(false);
  leaveFor(MINUTE);
  expect(store.isLocked).toBe(true);
});

test('a start within the timeout finds the diary open, for the same account only', async () => {
  const first = await startWithPassword(5);
  await first.unlock();
  passTime(MINUTE);
  expect((await start()).isLocked).toBe(false);

  const { user } = opened;
  // Another account on the same device with the clock unchanged: the time stored for the first one
  // is still within 5 minutes and must not open this diary.
  opened = await openTestRealm();
  // Makes sure the accounts differ, or the last check would prove nothing.
  expect(SharedCommon.user).not.toBe(user);
  expect((await startWithPassword(5)).isLocked).toBe(true);
});

// An empty text, a word, a number with letters after it, and a time one hour ahead of the clock.
test.each(['', 'yesterday', '12monkeys', String(START.getTime() + 60 * MINUTE)])(
  'a stored time of "%s" counts as never',
  async (time) => {
    await (await startWithPassword(30)).unlock();
    // Replaces what unlocking stored, so that the next store reads this value.
    await phone.keyValue.set('diary_last_verify_time', time);
    expect((await start()).isLocked).toBe(true);
  },
);

// 20 seconds after the check a timeout of 0 doesn't lock yet. At 2 minutes 20 seconds a timeout of
// 1 minute does. Going back to 30 would cover that time, yet the diary stays locked until it is
// unlocked.
test('changed settings lock when the new rule says so, but not just after a check, and never open', async () => {
  const store = await startWithPassword(30);
  const change = (minutes: number) => {
    setTimeoutMinutes(minutes);
    store.onPreferenceUpdated(opened.preference);
  };
  await store.unlock();
  passTime(20_000);
  change(0);
  expect(store.isLocked).toBe(false);
  change(30);
  passTime(2 * MINUTE);
  change(1);
  expect(store.isLocked).toBe(true);
  change(30);
  expect(store.isLocked).toBe(true);
});
