/*
 * Follows sessions from sign-in through renewal to their end, on a server in memory whose clock is
 * the variable `now`. Tests use the calls of a client and turn to `server.backend` for what they
 * set up or look up directly. An HTTP status of 401 means that a token opens nothing any more,
 * while a refusal within a call shows as `statusCode` 10001 in its body. Whether a session is
 * alive is mostly asked through `loginWithToken`, which accepts expired tokens too, so that age
 * alone does not look like an end.
 */
import { beforeEach, expect, test } from 'vitest';
import { createServer, type Server } from '../createServer.ts';
import { accountCalls, type Session } from '../testing/accountCalls.ts';
import type { Answer } from '../testing/callServer.ts';

const MINUTE = 60_000;
const DAY = 24 * 60 * MINUTE;

let now: number;
let server: Server;
let sent: Map<string, string>;

/**
 * `options` is spread last, so a test can switch something on, such as the test accounts.
 */
const open = (options = {}) =>
  createServer({
    dataFolder: ':memory:',
    clock: () => now,
    sendCode: async ({ to, code }) => void sent.set(to, code),
    ...options,
  });

beforeEach(() => {
  now = Date.UTC(2025, 2, 7);
  sent = new Map();
  server = open();
});

const { call, session, register, askCode, signIn, registerFormal } = accountCalls(() => ({ server, sent }));

/**
 * Registers a new visitor for each try, so repeated calls never come from the same account.
 */
const openTestAccount = async (secret: string) =>
  call('v3/auth/user/testAccount', { name: 'Test001', secret }, (await register()).token);

test('an expired token can be exchanged, one of a deleted account cannot', async () => {
  const { userId, token } = await register();
  // Longer than a token lasts: ordinary calls refuse it, and only the exchange still takes it.
  now += 31 * DAY;
  expect((await call('v3/config/app', {}, token)).status).toBe(401);
  const renewed = await session('v3/auth/user/loginWithToken', { token });
  expect(renewed.userId).toBe(userId);
  expect((await call('v3/config/app', {}, renewed.token)).status).toBe(200);

  await call('v3/auth/user/deleteFromPhone', { userid: userId }, renewed.token);
  expect((await call('v3/auth/user/loginWithToken', { token })).status).toBe(401);
  // This token has not expired. It fails because its account is gone, together with the records
  // checked below.
  expect((await call('v3/config/app', {}, renewed.token)).status).toBe(401);
  expect(server.backend.records.list(userId, 'Preference')).toEqual([]);
});

test('signing out ends the session, with all tokens that it ever had, and no other session', async () => {
  const first = await register();
  // Issued without reference to an earlier token, which makes it a separate session. It expires
  // after a day and is still exchanged 62 days later.
  const other = server.backend.tokens.issue({ account: first.userId, expiresAt: now + DAY, viewing: false });
  const renew = (token: string) => call('v3/auth/user/loginWithToken', { token });
  now += 31 * DAY;
  const second = (await renew(first.token)).data.token as string;
  now += 31 * DAY;
  const third = (await renew(second)).data.token as string;
  // Signs out with the newest token only. The two before it must fall with it.
  expect((await call('v3/auth/user/signOut', { token: third })).statusCode).toBe('10000');
  const answers = await Promise.all([first.token, second, third, other].map(renew));
  expect(answers.map(({ status }) => status)).toEqual([401, 401, 401, 200]);
});

test('what a visitor had before signing in ends with the session that followed', async () => {
  const [phone, tablet] = [await register(), await register()];
  // Keeps the answer of the sign-in, as its token is another than the one the visitor had.
  const signedIn = [(await signIn(phone, await askCode(phone))).data];
  now += MINUTE;
  signedIn.push((await signIn(tablet, await askCode(tablet))).data);
  for (const { token } of signedIn) await call('v3/auth/user/signOut', { token });
  for (const { token } of [phone, tablet]) {
    // These are the visitors' first tokens, which nobody signed out directly.
    expect((await call('v3/auth/user/loginWithToken', { token })).status).toBe(401);
  }
});

test('a visitor who stays one goes on when the account is deleted that they could have opened', async () => {
  const [phone, tablet] = [await register(), await register()];
  await signIn(phone, await askCode(phone));
  now += MINUTE;
  const { data } = await signIn(tablet, await askCode(tablet));
  // Deletes the account into which both devices signed in.
  await call('v3/auth/user/deleteFromPhone', { userid: phone.userId }, phone.token);
  const answers = [data, tablet].map(({ token }) => call('v3/auth/user/loginWithToken', { token }));
  // The token from the tablet's sign-in goes with the deleted account. The one of its own visitor
  // lives on, since no sign-out ended it.
  expect((await Promise.all(answers)).map(({ status }) => status)).toEqual([401, 200]);
});

test('looking at an account takes a code that works once, and ends after two hours', async () => {
  const owner = await registerFormal();
  // Taken from the backend, as the code is made on the server's side.
  const code = server.backend.viewCodes.issue(owner.userId, now);
  const { data } = await call('v3/auth/user/impersonate', { code });
  expect(data).toMatchObject({
    userId: owner.userId,
    name: `用户${owner.userId.slice(-4)}`,
    expiresAt: '2025-03-07T02:00:00.000Z',
  });
  expect((await call('v3/auth/user/impersonate', { code })).statusCode).toBe('10001');

  const token = data.token as string;
  const remove = await call('v3/auth/user/deleteFromPhone', { userid: owner.userId }, token);
  // A token for looking may read, as the next call shows, but may not delete the account.
  expect(remove.statusCode).toBe('10001');
  expect((await call('v3/config/app', {}, token)).status).toBe(200);
  // Exactly at the limit the token is already over. Unlike others, it cannot be exchanged
  // afterwards.
  now += 120 * MINUTE;
  expect((await call('v3/config/app', {}, token)).status).toBe(401);
  expect((await call('v3/auth/user/loginWithToken', { token })).status).toBe(401);
});

test('a browser gets in when a formal user confirms its QR code, and nobody else gets in with it', async () => {
  const browser = (await call('web/v1/auth/qrlogin/session', {})).data;
  // Confirming takes `sessionId` alone, but claiming also takes `secret`. Knowing the session is
  // therefore not enough to get in.
  const { sessionId, secret } = browser;
  const [visitor, formal] = [await register(), await registerFormal()];
  // The underscore is needed because `with` is a reserved word.
  const claim = (with_: unknown) => call('web/v1/auth/qrlogin/claim', { sessionId, secret: with_ });
  const confirm = ({ token }: Session) => call('web/v1/auth/qrlogin/confirm', { sessionId }, token);

  const info = await call('web/v1/auth/qrlogin/session-info', { sessionId }, formal.token);
  expect(info.data).toMatchObject({ clientIp: 'here', createdAt: '2025-03-07T00:00:00.000Z' });
  expect((await confirm(visitor)).statusCode).toBe('10001');
  expect((await claim(secret)).data).toEqual({ confirmed: false });
  expect((await confirm(formal)).statusCode).toBe('10000');
  // A wrong secret is refused even after the confirmation, and does not use it up: the right one
  // works next, and just once.
  expect((await claim('guess')).statusCode).toBe('10001');
  expect((await claim(secret)).data).toMatchObject({ userId: formal.userId });
  expect((await claim(secret)).statusCode).toBe('10001');
});

test('beside a QR code, memory keeps no more than a browser says of itself', async () => {
  const headers = { 'User-Agent': 'x'.repeat(15_000) };
  const question = { method: 'POST', headers, body: '{}' };
  const address = 'http://localhost/api/web/v1/auth/qrlogin/session';
  // Goes to the server directly, because `call` has no parameter for headers.
  const { data } = (await (await server.handle(new Request(address, question))).json()) as Answer;
  expect(server.backend.webSignIns.find(data.sessionId as string, now)?.userAgent).toBe('');
});

test('test accounts open by name and pass phrase, and only where they are switched on', async () => {
  expect(await openTestAccount('')).toMatchObject({ statusCode: '10001' });
  // The new server has no visitors yet, which does no harm, since `openTestAccount` registers its
  // own.
  server = open({ testAccountSecret: 'phrase' });
  expect(await openTestAccount('')).toMatchObject({ statusCode: '10001' });
  const first = await openTestAccount('phrase');
  expect(first.data.name).toBe('Test001');
  // The name leads to the same account each time instead of making a new one.
  expect((await openTestAccount('phrase')).data.userId).toBe(first.data.userId);
});

test('who guesses the pass phrase of the test accounts has few tries, with however many visitors', async () => {
  server = open({ testAccountSecret: 'phrase' });
  // The index serves as the guess, so the phrases tried are "0" to "11".
  const guess = async (_: unknown, number: number) => (await openTestAccount(`${number}`)).message;
  const messages = await Promise.all(Array.from({ length: 12 }, guess));
  // Ten of the twelve are told that the phrase is wrong, the other two are turned away with
  // another message. As each came from a new visitor, the limit does not count by account.
  expect(messages.filter((message) => message === '口令错误')).toHaveLength(10);
  // Once the tries are used up, even the right phrase is refused, until an hour has passed.
  expect((await openTestAccount('phrase')).statusCode).toBe('10001');
  now += 60 * MINUTE;
  expect((await openTestAccount('phrase')).statusCode).toBe('10000');
});
