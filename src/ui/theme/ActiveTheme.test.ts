/*
 * Runs `ActiveTheme` against a test database, an in-memory device and a fake clock. Each test
 * changes one of its sources, which are settings, stored themes, system appearance, app state or
 * time, and reads `record` afterwards. Database changes need an awaited microtask before they
 * show; those of the device and the clock are read at once.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { palettes } from '#core/ports.ts';
import { Theme } from '#core/schema/Theme.ts';
import { openTestRealm, type TestRealm } from '#core/testing/openTestRealm.ts';
import { device } from '#platform/device/device.ts';
import { createMemoryDevice, type MemoryDevice } from '#platform/device/memory/memoryDevice.ts';
import { newObjectId } from '#platform/objectdb/objectId.ts';
import { ActiveTheme } from './ActiveTheme.ts';
import { getPalette, THEME_MAIN, THEME_MAIN_DARK, THEME_ORIGIN } from './palettes.ts';

const LIGHT = newObjectId();
const DARK = newObjectId();

let phone: MemoryDevice;
let data: TestRealm;
/**
 * Does nothing at first, so that `afterEach` can call it when a test fails before `start`.
 */
let stop = () => {};

beforeEach(async () => {
  // Without a zone the text is local time, as are the clock times of the schedule.
  vi.useFakeTimers({ now: new Date('2025-03-11T12:00') });
  phone = createMemoryDevice();
  device.fill(phone);
  palettes.fill({ getPalette });
  data = await openTestRealm();
  addTheme(LIGHT, false);
  addTheme(DARK, true);
});

// The pending timeout belongs to the fake clock, so it is cleared before the real one returns.
afterEach(() => {
  stop();
  vi.useRealTimers();
});

/**
 * `main` lacks its "#" and has a space in front, yet must be read; `card` is no colour and must be
 * replaced.
 */
function addTheme(_id: string, isDark: boolean): void {
  const colors = { main: isDark ? ' be7cff' : '#3F55EC', card: 'url(//elsewhere)' };
  data.realm.write(() => data.realm.create(Theme, { _id, type: 'pure', colors, isDark, docStatus: 0 }));
}

/**
 * Null stays null here: the default user steps in only when the argument is left out.
 */
function start(user: TestRealm['user'] | null = data.user): ActiveTheme {
  const theme = new ActiveTheme(data.realm, user);
  stop = theme.start();
  return theme;
}

/** Changes are told a moment after their transaction. */
async function setPreference(changes: Partial<TestRealm['preference']>): Promise<void> {
  data.realm.write(() => Object.assign(data.preference, changes));
  await Promise.resolve();
}

// An empty dark slot falls back to the light one. An id that finds no theme gives the built-in
// record, whose `_id` is empty, even if the other slot is filled.
test.each([
  ['light', 'dark', LIGHT, DARK, LIGHT],
  ['dark', 'light', LIGHT, DARK, DARK],
  ['dark', 'light', LIGHT, null, LIGHT],
  ['auto', 'dark', LIGHT, DARK, DARK],
  ['auto', 'light', LIGHT, DARK, LIGHT],
  ['auto', 'dark', LIGHT, null, LIGHT],
  ['dark', 'light', 'no id', null, ''],
  ['light', 'light', newObjectId(), DARK, ''],
] as const)(
  'mode %s on a %s system, slots %s and %s',
  async (themeMode, system, themeId, darkThemeId, shown) => {
    // Started before the changes, so the result has to come through the subscriptions.
    const theme = start();
    phone.appearance.setSystem(system);
    await setPreference({ themeMode, themeId, darkThemeId });
    expect(theme.record._id).toBe(shown);
  },
);

test('a stored theme lends its colours; what is no colour comes from the main palette', async () => {
  const theme = start();
  await setPreference({ themeMode: 'dark', darkThemeId: DARK });
  expect(theme.record).toMatchObject({ isDark: true, colors: { ...THEME_MAIN_DARK, main: '#BE7CFF' } });
});

test('a theme that is deleted or not there yet is replaced by the built-in one, until it arrives', async () => {
  const late = newObjectId();
  await setPreference({ themeId: late });
  const theme = start();
  expect(theme.record).toMatchObject({ colors: THEME_MAIN, isDark: null, cardOpacity: 100, imgOpacity: 100 });
  addTheme(late, false);
  await Promise.resolve();
  expect(theme.record._id).toBe(late);
  // The object stays in the database; its status alone takes it out of the active themes.
  data.realm.write(() => (data.realm.find(Theme, late)!.docStatus = 99));
  await Promise.resolve();
  expect(theme.record._id).toBe('');
});

test('before the settings have arrived the system decides', () => {
  data.realm.write(() => data.realm.delete(data.preference));
  const theme = start();
  expect(theme.record.isDark).toBe(null);
  phone.appearance.setSystem('dark');
  expect(theme.record).toMatchObject({ colors: THEME_MAIN_DARK, isDark: true });
});

test('the schedule switches by itself, and at once when the app comes back', async () => {
  await setPreference({ themeMode: 'schedule', themeId: LIGHT, darkThemeId: DARK, themeDarkAt: '19:00' });
  const theme = start();
  // 100 ms before the switch: 100 + 200 is raised to the shortest wait of 500, so the timer fires
  // at 19:00:00.400.
  vi.setSystemTime(new Date('2025-03-11T18:59:59.900'));
  // Moving the clock fires no timer; coming back to "active" sets a new one from the new time.
  phone.appState.set('background');
  phone.appState.set('active');
  expect(theme.record._id).toBe(LIGHT);
  vi.advanceTimersByTime(499);
  expect(theme.record._id).toBe(LIGHT);
  vi.advanceTimersByTime(1);
  expect(theme.record._id).toBe(DARK);
  // Each update clears the old timer before it sets the next, so they don't pile up.
  expect(vi.getTimerCount()).toBe(1);
  vi.advanceTimersByTime(12 * 3_600_000);
  expect(theme.record._id).toBe(LIGHT);

  // Asleep for a night, with the timers standing still
  vi.setSystemTime(new Date('2025-03-12T23:00'));
  phone.appState.set('background');
  phone.appState.set('active');
  expect(theme.record._id).toBe(DARK);
  stop();
  expect(vi.getTimerCount()).toBe(0);
});

test('without a user the green palette shows', () => {
  expect(start(null).record).toMatchObject({ colors: THEME_ORIGIN, isDark: null, cardOpacity: 80 });
});
