/*
 * Checks that the stored account survives a storage that fails, recovers late or is shared by two
 * windows. Each test prepares one in-memory device, then `start` loads the account modules afresh
 * over it, as a newly opened window would. The tests hydrate the store first and call
 * `setUpAccount` after that, counting the calls to the server.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { ACCESS_TOKEN } from '#core/constants.ts';
import { createMemoryDevice, type MemoryDevice } from '#platform/device/memory/memoryDevice.ts';

const ANN = '65a000000000000000000001';
const STORED = JSON.stringify({ state: { qbid: ANN }, version: 0 });

let memory: MemoryDevice;

beforeEach(() => {
  vi.useFakeTimers();
  for (const level of ['log', 'error'] as const) vi.spyOn(console, level).mockImplementation(() => {});
  memory = createMemoryDevice();
  memory.keyValue.entries.set('user-storage', STORED);
  memory.protectedStorage.entries.set(ACCESS_TOKEN, 'only');
});
afterEach(() => {
  vi.useRealTimers();
  vi.restoreAllMocks();
});

async function start() {
  // The singleton store and its pending hydration live in module state, so a reset gives each
  // start its own. The device module is renewed too and must be filled again after the reset.
  vi.resetModules();
  (await import('#platform/device/device.ts')).device.fill(memory);
  const [{ userStore }, { setUpAccount }, { installSession }] = await Promise.all([
    import('./userStore.ts'),
    import('./setUpAccount.ts'),
    import('./installSession.ts'),
  ]);
  installSession();
  return { userStore, setUpAccount };
}

test.each(['keyValue', 'protectedStorage'] as const)(
  'an account that can not be read (%s) is no missing one: nothing takes its place',
  async (storage) => {
    memory[storage].failure = new Error('busy');
    const fetch = vi.spyOn(globalThis, 'fetch');
    const { userStore, setUpAccount } = await start();
    const reading = userStore.hydrate();
    // The read gives up after pauses of 300 and 1000 ms; without moving the fake clock, `reading`
    // would never settle.
    await vi.runAllTimersAsync();
    await reading;
    expect(userStore).toMatchObject({ hasHydrated: false, isUnreadable: true });
    expect(await setUpAccount()).toBe(false);
    expect(fetch).not.toHaveBeenCalled();

    memory[storage].failure = null;
    const retry = userStore.hydrate();
    // Checked before the await: `hydrate` lowers the flag synchronously, while the new read is
    // still under way.
    expect(userStore.isUnreadable).toBe(false);
    await retry;
    expect(userStore).toMatchObject({ hasHydrated: true, qbid: ANN, token: 'only' });
  },
);

test('a storage that is back in a moment goes unnoticed', async () => {
  memory.protectedStorage.failure = new Error('busy');
  const { userStore } = await start();
  const reading = userStore.hydrate();
  // At 100 ms the first attempt has failed and the second, due at 300 ms, is still to come.
  await vi.advanceTimersByTimeAsync(100);
  memory.protectedStorage.failure = null;
  await vi.runAllTimersAsync();
  await reading;
  expect(userStore).toMatchObject({ hasHydrated: true, qbid: ANN, token: 'only' });
});

test('windows that start together have one account', async () => {
  memory = createMemoryDevice();
  const fetch = vi.spyOn(globalThis, 'fetch').mockImplementation(async () => {
    return Response.json({ statusCode: '10000', data: { userId: ANN, token: 'new' } });
  });
  // One after the other, since a reset in the middle of the other start's imports could mix the
  // two sets of modules.
  const windows = [await start(), await start()];
  await Promise.all(windows.map(({ userStore }) => userStore.hydrate()));
  expect(await Promise.all(windows.map(({ setUpAccount }) => setUpAccount()))).toEqual([true, true]);
  expect(fetch).toHaveBeenCalledOnce();
  expect(windows.map(({ userStore }) => userStore.token)).toEqual(['new', 'new']);
});
