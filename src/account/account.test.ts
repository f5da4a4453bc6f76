/*
 * Exercises renewal, sign-out and deletion of an account against a memory device and a stubbed
 * `fetch`. Each test starts with ANN signed in with the token 'old', sets `answer` to what the
 * server replies, and then looks at `userStore`, the stored entries and the toasts. Several tests
 * change the account while a call is under way, because a late answer must not touch whoever is
 * signed in by then.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { accountKey } from '#core/shared/StorageUtil.ts';
import { ACCESS_TOKEN } from '#core/constants.ts';
import { TLCommonManager } from '#core/records/openRealm.ts';
import { toast } from '#core/ports.ts';
import { Shared } from '#core/shared/Shared.ts';
import { device } from '#platform/device/device.ts';
import { createMemoryDevice, type MemoryDevice } from '#platform/device/memory/memoryDevice.ts';
import { Database } from '#platform/objectdb/Database.ts';
import { deleteUser } from './deleteUser.ts';
import { installSession } from './installSession.ts';
import { logoutUser } from './logoutUser.ts';
import { tryRenewAccessToken } from './tryRenewAccessToken.ts';
import { userStore } from './userStore.ts';

const ANN = '65a000000000000000000001';
const BOB = '65a000000000000000000002';

let memory: MemoryDevice;
let toasts: string[];
let answer: () => Promise<Response>;

const success = (data: object) => Response.json({ statusCode: '10000', data });

beforeEach(() => {
  memory = createMemoryDevice();
  toasts = [];
  device.fill(memory);
  toast.fill({ error: ({ text1 = '' }) => void toasts.push(text1), success: vi.fn(), info: vi.fn() });
  installSession();
  // This device knows nothing of the one before.
  userStore.clearUser();
  userStore.setBoth(ANN, 'old');
  // Looks up `answer` at each call, so a test can change the reply between two calls.
  vi.stubGlobal('fetch', () => answer());
  for (const level of ['log', 'warn', 'error'] as const)
    vi.spyOn(console, level).mockImplementation(() => {});
});
afterEach(() => {
  vi.unstubAllGlobals();
  vi.restoreAllMocks();
});

// Only status 401 and the code 10001 count as a refusal. A 503, an answer without a token or one
// for another user says nothing certain about ANN's account, so it has to give 'unreachable'. The
// token changes in the last row alone.
test.each([
  ['the account of another user', () => success({ userId: BOB, token: 'new' }), 'unreachable'],
  ['no token', () => success({ userId: ANN }), 'unreachable'],
  ['a fault', () => Response.json({ message: 'busy' }, { status: 503 }), 'unreachable'],
  ['status 401', () => Response.json({}, { status: 401 }), 'refused'],
  ['a refusal', () => Response.json({ statusCode: '10001' }), 'refused'],
  ['the same account', () => success({ userId: ANN, token: 'new' }), 'renewed'],
])('a renewal answered with %s', async (_, reply, result) => {
  answer = async () => reply();
  expect(await tryRenewAccessToken()).toBe(result);
  expect(userStore).toMatchObject({ qbid: ANN, token: result === 'renewed' ? 'new' : 'old' });
});

test('a renewal that ends after a change of account changes nothing', async () => {
  // Holds the reply back until BOB has signed in. The answer itself is good, with ANN's id and a
  // new token, so only a comparison with the present account can keep it from overwriting BOB's
  // session.
  const reply = Promise.withResolvers<Response>();
  answer = () => reply.promise;
  const renewal = tryRenewAccessToken();
  userStore.setBoth(BOB, 'his');
  reply.resolve(success({ userId: ANN, token: 'new' }));
  expect(await renewal).toBe('unreachable');
  expect(userStore).toMatchObject({ qbid: BOB, token: 'his' });
});

test('a sign-out is finished although the reminders can not be cancelled', async () => {
  memory.notifications.cancelAll = () => Promise.reject(new Error('refused'));
  await logoutUser();
  // The store is emptied at once, but the erasing in the protected storage may end later, so this
  // waits for it.
  await vi.waitFor(() => expect(memory.protectedStorage.entries.has(ACCESS_TOKEN)).toBe(false));
  expect(userStore.hasAccount).toBe(false);
  expect(Shared.drawerType).toEqual({ type: 'today' });
});

test('without protected storage the account works until the app closes, and the user is told once', async () => {
  memory.protectedStorage.failure = new Error('no HTTPS');
  // Two writes fail here, one for the account and one for the token, yet a single toast may come
  // of them.
  userStore.setBoth(BOB, 'his');
  userStore.setToken('renewed');
  await vi.waitFor(() => expect(toasts).toEqual(['账号无法保存在此设备上']));
  // The renewal has to work from what is in memory, since nothing could be stored.
  answer = async () => success({ userId: BOB, token: 'renewed again' });
  expect(await tryRenewAccessToken()).toBe('renewed');
  expect(userStore).toMatchObject({ qbid: BOB, token: 'renewed again' });
  // A failure of the protected storage must not lead to a token in the plain one.
  expect(JSON.stringify([...memory.keyValue.entries])).not.toMatch(/his|renewed/);
});

test('deleting the account removes all that is here of it, once its database is closed; a refusal keeps everything', async () => {
  const path = TLCommonManager.getRealmFile(ANN);
  const database = await Database.open({ path, schema: [], schemaVersion: 1 });
  const removed: [string, boolean][] = [];
  // Notes for each removed database whether it was closed at that moment. BOB's path is listed as
  // well, to show that the deletion passes over it.
  memory = createMemoryDevice({
    databases: {
      databasePaths: async () => [path, TLCommonManager.getRealmFile(BOB)],
      removeDatabase: async (removedPath) => void removed.push([removedPath, database.isClosed]),
    },
  });
  device.fill(memory);
  // Makes this the app's open database, which `deleteUser` then has to close by itself.
  Shared.updateRealm(database);
  const log = `${memory.files.documentsFolder}/sync_error_logs/${ANN}/2025-03-07.json`;
  await memory.files.writeText(log, '[]');
  const { entries } = memory.keyValue;
  for (const id of [ANN, BOB]) entries.set(accountKey('syncSettings', id), '{}');
  const hasSettings = () => [ANN, BOB].map((id) => entries.has(accountKey('syncSettings', id)));

  // Two failures come first: a refusal with the server's own message, then a call without any
  // answer. Each gives one toast, and ANN's account, database and settings stay.
  answer = async () => Response.json({ statusCode: '10001', message: '稍后再试' });
  expect(await deleteUser(ANN)).toBe(false);
  answer = () => Promise.reject(new Error('offline'));
  expect(await deleteUser(ANN)).toBe(false);
  expect(toasts).toEqual(['稍后再试', '网络错误，请稍后重试']);
  expect([userStore.qbid, removed, hasSettings()]).toEqual([ANN, [], [true, true]]);

  answer = async () => success({});
  expect(await deleteUser(ANN)).toBe(true);
  // The `true` was read inside `removeDatabase`, so it proves the order: closed first, removed
  // afterwards. The list has no entry for BOB.
  expect(removed).toEqual([[path, true]]);
  expect(await memory.files.exists(log)).toBe(false);
  expect(hasSettings()).toEqual([false, true]);
  expect(userStore.hasAccount).toBe(false);
});

test('deleting an account leaves another that has signed in meanwhile', async () => {
  // BOB signs in before the answer to ANN's deletion arrives. The deletion still counts as done,
  // but the sign-out that follows it must not hit BOB.
  answer = async () => {
    userStore.setBoth(BOB, 'his');
    return success({});
  };
  expect(await deleteUser(ANN)).toBe(true);
  expect(userStore.qbid).toBe(BOB);
});
