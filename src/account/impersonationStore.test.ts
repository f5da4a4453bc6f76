/*
 * Follows a view of another user's account through its marking, restarts of the app and its end.
 * The stores live in modules, so a restart loads these anew, while the memory device is kept and
 * plays the storage that outlasts the app.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import type { ApiResult } from '#core/api/ApiResult.ts';
import { createMemoryDevice, type MemoryDevice } from '#platform/device/memory/memoryDevice.ts';

const KEY = 'IMPERSONATION_SESSION';
const USER = '65a000000000000000000002';
const NOW = Date.UTC(2025, 2, 7);
const HOUR = 60 * 60_000;

let memory: MemoryDevice;
beforeEach(() => {
  vi.spyOn(console, 'warn').mockImplementation(() => {});
  memory = createMemoryDevice();
  // Only Date is faked; real timers and promises go on working.
  vi.useFakeTimers({ now: NOW, toFake: ['Date'] });
  return () => vi.useRealTimers();
});

/**
 * After the reset each import gives new instances, the device too, so it has to be filled again
 * with the same memory.
 */
async function restart() {
  vi.resetModules();
  const { device } = await import('#platform/device/device.ts');
  device.fill(memory);
  const [{ viewAsUser, impersonationStore }, { userStore }] = await Promise.all([
    import('./impersonationStore.ts'),
    import('./userStore.ts'),
  ]);
  return { viewAsUser, userStore, impersonationStore };
}

const reply = (more: object): ApiResult => ({
  success: true,
  data: { userId: USER, token: 'borrowed', ...more },
  sysTime: NOW,
});

// The second case has no name and an end that Date.parse can't read: the general name and the
// usual two hours from NOW take their place.
test.each([
  [{ name: '小明', expiresAt: new Date(NOW + HOUR).toISOString() }, '小明', HOUR],
  [{ expiresAt: 'soon' }, '该用户', 2 * HOUR],
])('a view with %j is marked until its end, restarts included', async (more, name, time) => {
  const { viewAsUser, userStore } = await restart();
  expect(await viewAsUser(reply(more))).toBe(name);
  expect(userStore.qbid).toBe(USER);

  vi.setSystemTime(NOW + time - 1);
  const { impersonationStore } = await restart();
  // A failed read must not count as known, or the second hydration would return at once and the
  // view would stay unmarked.
  memory.keyValue.failure = new Error('busy');
  await impersonationStore.hydrateImpersonation();
  memory.keyValue.failure = null;
  await impersonationStore.hydrateImpersonation();
  expect(impersonationStore.getImpersonationSession()).toEqual({ userId: USER, name, until: NOW + time });

  // The end itself is already outside: until must be greater than the present time.
  vi.setSystemTime(NOW + time);
  expect(impersonationStore.getImpersonationSession()).toBeNull();
  // Hydrating a session that is over also removes its entry from the storage.
  await (await restart()).impersonationStore.hydrateImpersonation();
  expect(memory.keyValue.entries.has(KEY)).toBe(false);
});

test('a view that can not be marked does not begin', async () => {
  const { viewAsUser, userStore, impersonationStore } = await restart();
  memory.keyValue.failure = new Error('full');
  // The mark is stored before the account changes, so a failed write leaves both as they were.
  await expect(viewAsUser(reply({}))).rejects.toThrow('full');
  expect([userStore.qbid, impersonationStore.getImpersonationSession()]).toEqual(['', null]);
});
