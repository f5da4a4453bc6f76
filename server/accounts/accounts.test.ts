/*
 * Drives the account calls of a server that lives in memory, from visitor registration to sign-in,
 * binding and refusal. Each test starts with a new server, a clock that moves only when a test
 * changes `now`, and an empty map that catches the codes the server would send. The helpers in
 * `accountCalls` go through the calls as an app would, while `server.backend` lets a test set up
 * or inspect what lies behind them. The refusal tests compare whole tables before and after.
 */
import { beforeEach, describe, expect, test } from 'vitest';
import { createServer, type Server } from '../createServer.ts';
import { MEMBER_STATUS } from '../lists/SharedLists.ts';
import { accountCalls, type Session } from '../testing/accountCalls.ts';
import { fakeWeChat } from '../World.ts';

const MINUTE = 60_000;
const PHONE = '13800138000';
const MAIL = 'someone@example.com';

let now: number;
let server: Server;
let sent: Map<string, string>;

const open = (options = {}) =>
  createServer({
    dataFolder: ':memory:',
    // Read anew at each call, so assigning `now` moves the time of a server that is already
    // running.
    clock: () => now,
    // Kept by recipient, so a second code to the same number or address replaces the first.
    sendCode: async ({ to, code }) => void sent.set(to, code),
    ...options,
  });

beforeEach(() => {
  // Months count from zero: this is midnight UTC on 7 March 2025, the `updatedAt` that the first
  // test expects.
  now = Date.UTC(2025, 2, 7);
  sent = new Map();
  server = open();
});

/**
 * Passed as a function because both variables are replaced before each test, and some tests put
 * another server in place halfway through.
 */
const { call, session, register, user, askCode, signIn, registerFormal } = accountCalls(() => ({
  server,
  sent,
}));

async function bindPhone({ userId, token }: Session, phoneNumber: string) {
  // `CodeBook` makes a number wait a minute for its next code. Moving on first lets a test bind
  // the same number several times.
  now += MINUTE;
  const smsCode = await askCode({ userId, token }, phoneNumber);
  return call('v3/auth/verifyPhone/bind', { userid: userId, phoneNumber, smsCode }, token);
}

/**
 * Whole rows, so that a changed field shows up as well as an added or missing row. Only these four
 * tables are compared.
 */
const everything = () =>
  ['records', 'tokens', 'identities', 'devices'].map((table) =>
    server.backend.database.prepare(`SELECT * FROM ${table}`).all(),
  );

test('a new account comes with the records that the app waits for', async () => {
  const visitor = await register();
  const { records } = server.backend;
  expect(user(visitor)).toMatchObject({ _id: visitor.userId, name: '游客', isFormal: false, phone: null });
  expect(records.list(visitor.userId, 'Preference')).toMatchObject([
    { createdBy: visitor.userId, homeBanner: [], updatedAt: '2025-03-07T00:00:00.000Z' },
  ]);
  expect(records.list(visitor.userId, 'userData')).toMatchObject([{ qbid: visitor.userId, openListIds: [] }]);
});

test('a first sign-in makes the visitor formal; from another device it opens the same account', async () => {
  const phone = await register();
  const code = await askCode(phone);
  expect((await signIn(phone, code)).data.userId).toBe(phone.userId);
  expect(user(phone)).toMatchObject({ isFormal: true, phone: PHONE });

  // The tablet asks for a code to the same number, which has to wait a minute after the phone's.
  now += MINUTE;
  const tablet = await register();
  const onTablet = (await signIn(tablet, await askCode(tablet))).data;
  expect(onTablet.userId).toBe(phone.userId);
  // `tablet` still holds the session from its registration, so this looks at the visitor account
  // it left behind. Signing in elsewhere must not make that one formal.
  expect(user(tablet)).toMatchObject({ isFormal: false });
  // The app keeps its old token after signing in to the account that is already open.
  expect((await call('v3/config/app', {}, phone.token)).status).toBe(200);
});

test('a device that comes with an account of its own gets no other one with it', async () => {
  const { accounts, lists } = server.backend;
  const [owner, member] = [await register(), await register()];
  const [gone, friend] = [await register(), await register()];
  const list = lists.create(owner.userId, '清单');
  // Joined before the deletion below, so this id has also been used on somebody's list. It must be
  // refused like that of `gone`, which was on none.
  lists.setStatus(list, friend.userId, MEMBER_STATUS.JOINED);
  for (const { userId, token } of [gone, friend]) {
    await call('v3/auth/user/deleteFromPhone', { userid: userId }, token);
  }

  // Well formed but unknown to the server. A case in `taken` overrides only some of it, and the
  // same pair is accepted unaltered at the end, so each refusal is down to what the case
  // overrides.
  const [userId, token] = ['a'.repeat(24), 'x'.repeat(43)];
  const bring = (known: object) =>
    call('v3/auth/user/registerVisitor', { known: { userId, token, listIds: [], ...known } });
  const idsOf = ({ userId }: Session) => {
    const [preferenceId, userDataId] = ['Preference', 'userData'].map(
      (model) => server.backend.records.list(userId, model)[0]!._id,
    );
    return { userId, preferenceId, userDataId };
  };
  const { preferenceId } = idsOf(owner);
  const formal = await register();
  // Binding directly makes the account formal without a code. With an empty `shown`, its `User`
  // doesn't get the number.
  server.backend.accounts.bind(formal.userId, { kind: 'phone', value: '13800138000' }, {});
  // Ids without the records that belong to them, with one missing or with one of another account;
  // the complete ids of a formal account; deleted accounts with their own tokens; the id of a list
  // in two places; and a token that is already in use.
  const taken = [
    { userId: member.userId },
    { ...idsOf(member), userDataId: undefined },
    { ...idsOf(member), preferenceId },
    idsOf(formal),
    gone,
    friend,
    { userId: list },
    { listIds: [list] },
    { preferenceId },
    { token: owner.token },
  ];
  // Taken after all the setup, so that any difference later comes from the refused calls.
  const before = everything();
  for (const known of taken) expect((await bring(known)).status).toBe(401);
  expect(everything()).toEqual(before);

  expect((await bring({})).data).toEqual({ userId, token });
  expect([accounts.isVisitor(userId), (await call('v3/config/app', {}, token)).status]).toEqual([true, 200]);
});

test('a phone belongs to one account, and a new one sets the old one free', async () => {
  const [first, second] = [await registerFormal(), await registerFormal('13900139000')];
  const mayBind = async ({ userId, token }: Session) =>
    (await call('v3/auth/verifyPhone', { userid: userId, phoneNumber: PHONE }, token)).data;
  // An identity that the account itself holds counts as free for it, so `first` gets true for its
  // own number and `second` false.
  expect([await mayBind(first), await mayBind(second)]).toEqual([{ data: true }, { data: false }]);
  expect(await bindPhone(second, PHONE)).toMatchObject({ statusCode: '10001', message: '手机号已被绑定!' });
  expect(await bindPhone(first, '13700137000')).toMatchObject({ statusCode: '10000' });
  expect(user(first)).toMatchObject({ phone: '13700137000' });
  // Works now because binding removes the account's earlier identity of the same kind: once
  // `first` has 13700137000, no row holds `PHONE` any more.
  expect(await bindPhone(second, PHONE)).toMatchObject({ statusCode: '10000' });
});

test('an endless e-mail address is refused at once', async () => {
  const { token } = await register();
  const start = process.cpuUsage();
  // About 200,000 characters that end in a dot. A pattern that backtracks could try a huge number
  // of ways to split them before it gives up.
  const answer = await call('v3/auth/verifyEmail', { email: `a@${'a.'.repeat(100_000)}` }, token);
  expect(answer.status).toBe(400);
  // Microseconds of the processor, which other programs don't stretch.
  expect(process.cpuUsage(start).user).toBeLessThan(1_000_000);
});

test('WeChat signs in only where a test has switched its stand-in on', async () => {
  const body = { wxCode: 'anna' };
  expect((await call('v3/auth/user/loginV2', body, (await register()).token)).statusCode).toBe('10001');

  // A new database too: the account registered above doesn't exist in this one, so both devices
  // register again.
  server = open({ exchangeWeChatCode: fakeWeChat });
  const [first, second] = [await register(), await register()];
  await call('v3/auth/verifyWechat/bind', { userid: first.userId, ...body }, first.token);
  expect(user(first)).toMatchObject({ isFormal: true, wxOpenId: 'fake-open-anna' });
  // The same `wxCode` stands for the same WeChat user, so the second device leaves its visitor
  // account for the one that was bound first.
  expect((await session('v3/auth/user/loginV2', body, second.token)).userId).toBe(first.userId);
});

describe('refused, and nothing changed:', () => {
  const contact = { phoneNumber: PHONE, smsCode: '123456' };
  const calls: [string, object][] = [
    ['v3/auth/user/loginV2', contact],
    ['v3/auth/user/testAccount', { name: 'Test001', secret: '' }],
    ['v3/auth/user/deleteFromPhone', {}],
    ['v3/auth/smsCode/sendCodeV1', contact],
    ['v3/auth/smsCode/verifyCodeV1', contact],
    ['v3/auth/emailCode/sendCode', { email: MAIL }],
    ['v3/auth/emailCode/verifyCode', { email: MAIL, code: '123456' }],
    ['v3/auth/verifyPhone', contact],
    ['v3/auth/verifyPhone/bind', contact],
    ['v3/auth/verifyEmail', { email: MAIL }],
    ['v3/auth/verifyEmail/bind', { email: MAIL, emailCode: '123456' }],
    ['v3/auth/verifyWechat/bind', { wxCode: 'anna' }],
    ['web/v1/auth/qrlogin/session-info', { sessionId: 'x' }],
    ['web/v1/auth/qrlogin/confirm', { sessionId: 'x' }],
    ['v3/config/app', { deviceInfo: {} }],
  ];

  test.each(calls)('%s', async (path, body) => {
    server = open({ exchangeWeChatCode: fakeWeChat, testAccountSecret: '' });
    const [old, me, other] = [await register(), await register(), await register()];
    // Expires at this very moment, which already counts as expired. It is in the table, unlike the
    // made-up one, so this is a case of its own.
    const expired = server.backend.tokens.issue({ account: old.userId, expiresAt: now, viewing: false });
    const before = everything();

    // The ids are right here, so in the loop only the token can be the reason for a refusal.
    const own = { ...body, uid: me.userId, userid: me.userId };
    for (const token of [undefined, 'made-up', expired]) {
      expect((await call(path, own, token)).status).toBe(401);
    }
    // Somebody else's token with my id, then my token with somebody else's id.
    expect((await call(path, own, other.token)).statusCode).toBe('10001');
    // `uid` is left out here, so `userid` alone has to give the mismatch away.
    const foreign = { ...body, userid: other.userId };
    expect((await call(path, foreign, me.token)).statusCode).toBe('10001');
    expect(everything()).toEqual(before);
    // The calls that send codes must be refused before anything goes out, not just answer with an
    // error.
    expect(sent.size).toBe(0);
  });
});
