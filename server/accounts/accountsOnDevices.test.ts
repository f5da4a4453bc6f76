/*
 * Runs the real app on simulated devices against a server in the same process, to see which
 * account a device ends up with when networks fail, tokens expire or are revoked, and people sign
 * out elsewhere. `carry` takes the place of the network, and `delay` decides whether and when it
 * answers. A device's `memory` outlives its app: starting another app with it is a restart, or a
 * second window beside the first. `calls` logs the paths that reached the server, so tests can
 * count registrations and renewals.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import type { TestApp } from '#account/testing/startTestApp.ts';
import { ACCESS_TOKEN } from '#core/constants.ts';
import { createMemoryDevice } from '#platform/device/memory/memoryDevice.ts';
import { createServer, type Server } from '../createServer.ts';
import {
  eventually,
  prepareDevices,
  signInWithCode,
  startApp,
  startWithUser,
} from '../testing/appDevices.ts';

const DAY = 24 * 60 * 60_000;

let now: number;
let server: Server;
let codes: Map<string, string>;
let calls: string[];
/** Milliseconds until a call is answered; null while the server is down. */
let delay: number | null;

async function carry(address: string, request: RequestInit): Promise<Response> {
  // The wait comes before the check for null, so a request already on its way fails too if the
  // server goes down meanwhile. With 0 no timer is set at all.
  if (delay) await new Promise((resolve) => setTimeout(resolve, delay!));
  if (delay === null) throw new TypeError('Failed to fetch');
  return server.handle(new Request(address, request));
}

prepareDevices(carry);
beforeEach(() => {
  now = Date.UTC(2025, 2, 7);
  codes = new Map();
  calls = [];
  delay = 0;
  server = createServer({
    dataFolder: ':memory:',
    clock: () => now,
    // Only requests that reach the server are logged; those that `carry` fails never count.
    log: (entry) => void calls.push(String(entry.path)),
    sendCode: async ({ to, code }) => void codes.set(to, code),
  });
});

async function signInByMail(app: TestApp): Promise<void> {
  // Several devices sign in with the same address, and each new code to it must come a minute
  // after the last.
  now += 60_000;
  await signInWithCode(app, codes);
}

/** Lets simulated time pass until then. */
async function until(isReached: () => boolean): Promise<void> {
  // At most 200 steps of 500 ms, that is 100 simulated seconds.
  for (let step = 0; step < 200 && !isReached(); step++) {
    await vi.advanceTimersByTimeAsync(500);
    // `setImmediate` isn't among the faked timers, so this gives real pending work a turn between
    // two steps.
    await new Promise(setImmediate);
  }
  // Without this, running out of steps would go unnoticed and the test would carry on too early.
  expect(isReached()).toBe(true);
}

const registrations = () => calls.filter((path) => path.endsWith('registerVisitor')).length;

test('a first start while the server is down, then up, makes exactly one visitor', async () => {
  delay = null;
  const app = await startApp();
  await eventually(() => expect(app.gate.showRetry).toBe(true));
  delay = 20;
  // The retry's request takes 20 ms, so the network goes off and comes back while it is under way.
  // Both could start a registration, but only one may.
  app.gate.retry();
  app.memory.network.set(false);
  app.memory.network.set(true);
  await eventually(() => expect(app.getUser()).toMatchObject({ name: '游客', isFormal: false }));
  expect(registrations()).toBe(1);

  // The same memory, so this is a restart: it must find the stored account instead of registering
  // again.
  const restarted = await startApp(app.memory);
  expect(restarted.userStore.qbid).toBe(app.userStore.qbid);
  await eventually(() => expect(restarted.getUser()).not.toBeNull());
  expect(registrations()).toBe(1);
});

test('a visitor keeps the account however slow or broken the network is', async () => {
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  delay = 10_000;
  const app = await startApp();
  // The account is known before its `User` record has arrived. Going down right here leaves the
  // app with an id and nothing to show, and it must not register anew to get out of that.
  await until(() => app.userStore.hasAccount);
  const { qbid } = app.userStore;
  delay = null;
  await until(() => app.gate.showRetry);
  delay = 10_000;
  app.gate.retry();
  await until(() => app.getUser() !== null);
  expect([app.userStore.qbid, registrations()]).toEqual([qbid, 1]);
});

test('a second device signs in to the same account, and a sign-out on one leaves the other alone', async () => {
  const phone = await startWithUser();
  const visitor = phone.userStore.qbid;
  await signInByMail(phone);
  expect(phone.userStore.qbid).toBe(visitor);

  const tablet = await startWithUser();
  expect(tablet.userStore.qbid).not.toBe(visitor);
  await signInByMail(tablet);
  expect(tablet.userStore.qbid).toBe(visitor);

  // Read before signing out, since the store holds another token afterwards.
  const { token } = phone.userStore;
  await phone.logoutUser();
  await eventually(() => expect(phone.getUser()).toMatchObject({ isFormal: false }));
  expect(phone.userStore.qbid).not.toBe(visitor);
  // `find` returns expired tokens too, so null means that the token was removed. The tablet's
  // session began separately, so its token stays.
  await eventually(() => expect(server.backend.tokens.find(token)).toBeNull());
  expect((await tablet.call()).success).toBe(true);
  expect(tablet.userStore.qbid).toBe(visitor);

  await signInByMail(phone);
  expect(phone.userStore.qbid).toBe(visitor);
});

test('what was written just before a sign-out goes up first; if that takes too long, the user hears of it', async () => {
  const app = await startWithUser();
  const { qbid } = app.userStore;
  // Looks at the server's copy, not the app's: the name is there only if the upload went through.
  const storedName = () => server.backend.records.find('User', qbid)?.record.name;
  app.rename('小明');
  await app.logoutUser();
  expect([storedName(), app.toasts]).toEqual(['小明', []]);

  await eventually(() => expect(app.getUser()).not.toBeNull());
  const next = app.userStore.qbid;
  app.rename('小红');
  // Switched on only now, so the first half runs in real time.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  delay = 60_000;
  // Not awaited: the sign-out can't finish until the simulated time below has passed.
  void app.logoutUser();
  // Answers take 60 seconds, and after 4.9 the account is still open: the sign-out gives the
  // upload some time before it goes ahead.
  await vi.advanceTimersByTimeAsync(4900);
  expect(app.userStore.qbid).toBe(next);
  await until(() => app.userStore.qbid !== next);
  expect(app.toasts).toEqual(['有内容尚未同步']);
});

// The number is how many visitors get registered after the restart. 0 also means that the account
// stays the same, 1 that it is another.
test.each([
  ['signs in with it', () => {}, 0],
  ['makes a visitor once the server refuses it', (id: string) => server.backend.tokens.revokeAll(id), 1],
])('a device that has only a token left %s', async (_, prepare, visitors) => {
  const { userStore } = await startWithUser();
  const memory = createMemoryDevice();
  memory.protectedStorage.entries.set(ACCESS_TOKEN, userStore.token);
  // Revoking notes the sessions as ended besides removing the tokens, so `recall` can't bring the
  // account back from what the token says of itself.
  prepare(userStore.qbid);
  // Emptied so that the registration of the first device isn't counted.
  calls = [];

  delay = null;
  const app = await startApp(memory);
  await eventually(() => expect(app.gate.showRetry).toBe(true));
  // A server that can't be reached has refused nothing, so the token must still be there for the
  // retry.
  expect(app.userStore.token).toBe(userStore.token);
  delay = 0;
  app.gate.retry();
  await eventually(() => expect(app.getUser()).not.toBeNull());
  expect([app.userStore.qbid === userStore.qbid, registrations()]).toEqual([visitors === 0, visitors]);
});

test.each([
  ['the server has no record of it', (id: string) => server.backend.accounts.remove(id)],
  ['the server refuses its token', (id: string) => server.backend.tokens.revokeAll(id)],
])('an account without its record is given up when %s', async (_, prepare) => {
  const { memory, userStore } = await startWithUser();
  prepare(userStore.qbid);
  const app = await startApp(memory);
  await eventually(() => expect(app.getUser()).not.toBeNull());
  expect(app.userStore.qbid).not.toBe(userStore.qbid);
});

test('an expired token is renewed silently, and only once for all calls', async () => {
  const app = await startWithUser();
  const { qbid, token } = app.userStore;
  // One day more than `SESSION`, which is 30 days.
  now += 31 * DAY;
  calls = [];
  // Both calls go out with the expired token. They have to share one renewal, and both succeed
  // with its result.
  const results = await Promise.all([app.call(), app.call()]);
  expect(results.map(({ success }) => success)).toEqual([true, true]);
  expect(calls.filter((path) => path.endsWith('loginWithToken'))).toHaveLength(1);
  expect([app.userStore.qbid, app.toasts]).toEqual([qbid, []]);
  expect(app.userStore.token).not.toBe(token);
});

test('a revoked token ends the session of a formal user once, and that of nobody else', async () => {
  const app = await startWithUser();
  await signInByMail(app);
  const { qbid } = app.userStore;
  // Emptied in place, because the app goes on writing to this same array.
  app.toasts.length = 0;
  server.backend.tokens.revokeAll(qbid);

  // The token is revoked already, but the app can't know: a failed connection must not cost the
  // user the account.
  delay = null;
  expect((await app.call()).success).toBe(false);
  expect(app.userStore.qbid).toBe(qbid);

  delay = 0;
  // Both calls are refused, yet the user sees one message and gets one new visitor.
  await Promise.all([app.call(), app.call()]);
  await eventually(() => expect(app.getUser()).toMatchObject({ isFormal: false }));
  expect(app.toasts).toEqual(['为您账号安全,请重新登陆']);
  expect(app.userStore.qbid).not.toBe(qbid);
  // One from the first start and one after the session ended; signing in by mail registers nobody.
  expect(registrations()).toBe(2);
});

test('a window that was left behind changes nothing for the one that its user went on in', async () => {
  // Another device makes the mail account first. Signing in below therefore moves this device to a
  // different account, away from the visitor that the first window still shows.
  await signInByMail(await startWithUser());
  const asVisitor = await startWithUser();
  const { memory } = asVisitor;
  // A second window on the same device: it shares `memory` with `asVisitor`, which stays open.
  const signedIn = await startApp(memory);
  await eventually(() => expect(signedIn.getUser()).not.toBeNull());
  await signInByMail(signedIn);
  // Its token is renewed.
  now += 31 * DAY;
  // The old window renews its visitor's token. If it stored the result for the whole device, the
  // next window would open the visitor's account instead of the one signed in to.
  await asVisitor.call();
  const signedOut = await startApp(memory);
  expect(signedOut.userStore.qbid).toBe(signedIn.userStore.qbid);

  await signedOut.logoutUser();
  await eventually(() => expect(signedOut.getUser()).toMatchObject({ isFormal: false }));
  // This one's token is refused.
  await signedIn.call();
  // A fresh start shows what the device has stored: still the visitor from after the sign-out,
  // although the older window was refused in the meantime.
  expect((await startApp(memory)).userStore.qbid).toBe(signedOut.userStore.qbid);
});

test('when an account was deleted on one device, the other one says so', async () => {
  const phone = await startWithUser();
  await signInByMail(phone);
  const { qbid } = phone.userStore;
  const tablet = await startWithUser();
  await signInByMail(tablet);
  tablet.toasts.length = 0;
  expect(await phone.deleteUser(qbid)).toBe(true);

  // Two calls at once again, and one message. It differs from the one for a revoked token, so the
  // user learns that the account itself is gone.
  await Promise.all([tablet.call(), tablet.call()]);
  await eventually(() => expect(tablet.getUser()).toMatchObject({ isFormal: false }));
  expect([tablet.userStore.qbid === qbid, tablet.toasts]).toEqual([false, ['该账号已注销']]);
});
