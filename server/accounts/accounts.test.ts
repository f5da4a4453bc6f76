import { beforeEach, describe, expect, test } from 'vitest';
import { createServer, type Server } from '../createServer.ts';
import { MEMBER_STATUS } from '../lists/SharedLists.ts';
import { type Answer, callServer } from '../testing/callServer.ts';
import { fakeWeChat } from '../World.ts';

const MINUTE = 60_000;
const DAY = 24 * 60 * MINUTE;
const PHONE = '13800138000';
const MAIL = 'someone@example.com';

interface Session {
  userId: string;
  token: string;
}

let now: number;
let server: Server;
let sent: Map<string, string>;
let logged: string;

const open = (options = {}) =>
  createServer({
    dataFolder: ':memory:',
    clock: () => now,
    log: (entry) => {
      logged += JSON.stringify(entry);
    },
    sendCode: async ({ to, code }) => void sent.set(to, code),
    ...options,
  });

beforeEach(() => {
  now = Date.UTC(2025, 2, 7);
  sent = new Map();
  logged = '';
  server = open();
});

const call = (path: string, body: unknown, token?: string) => callServer(server, path, body, token);
const session = async (path: string, body: unknown, token?: string) =>
  (await call(path, body, token)).data as unknown as Session;
const register = () => session('v3/auth/user/registerVisitor', {});
const user = ({ userId }: Session) => server.backend.accounts.user(userId);

async function askCode({ token }: Session, phoneNumber = PHONE): Promise<string> {
  await call('v3/auth/smsCode/sendCodeV1', { phoneNumber }, token);
  return sent.get(phoneNumber)!;
}
const signIn = ({ userId: uid, token }: Session, smsCode: string, phoneNumber = PHONE) =>
  call('v3/auth/user/loginV2', { uid, phoneNumber, smsCode }, token);

async function registerFormal(phoneNumber = PHONE): Promise<Session> {
  const visitor = await register();
  await signIn(visitor, await askCode(visitor, phoneNumber), phoneNumber);
  return visitor;
}

async function bindPhone({ userId, token }: Session, phoneNumber: string) {
  now += MINUTE;
  const smsCode = await askCode({ userId, token }, phoneNumber);
  return call('v3/auth/verifyPhone/bind', { userid: userId, phoneNumber, smsCode }, token);
}
const openTestAccount = async (secret: string) =>
  call('v3/auth/user/testAccount', { name: 'Test001', secret }, (await register()).token);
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

  now += MINUTE;
  const tablet = await register();
  const onTablet = (await signIn(tablet, await askCode(tablet))).data;
  expect(onTablet.userId).toBe(phone.userId);
  expect(user(tablet)).toMatchObject({ isFormal: false });
  // The app keeps its old token after signing in to the account that is already open.
  expect((await call('v3/config/app', {}, phone.token)).status).toBe(200);
});

test('a device that comes with an account of its own gets no other one with it', async () => {
  const { accounts, lists } = server.backend;
  const [owner, member] = [await register(), await register()];
  const [gone, friend] = [await register(), await register()];
  const list = lists.create(owner.userId, '清单');
  lists.setStatus(list, friend.userId, MEMBER_STATUS.JOINED);
  for (const { userId, token } of [gone, friend]) {
    await call('v3/auth/user/deleteFromPhone', { userid: userId }, token);
  }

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
  server.backend.accounts.bind(formal.userId, { kind: 'phone', value: '13800138000' }, {});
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
  const before = everything();
  for (const known of taken) expect((await bring(known)).status).toBe(401);
  expect(everything()).toEqual(before);

  expect((await bring({})).data).toEqual({ userId, token });
  expect([accounts.isVisitor(userId), (await call('v3/config/app', {}, token)).status]).toEqual([true, 200]);
});

describe('a code', () => {
  test.each([
    ['ten minutes later', async () => void (now += 10 * MINUTE)],
    [
      'after five wrong tries',
      async (me: Session, code: string) => {
        const wrong = code === '000000' ? '111111' : '000000';
        for (const guess of [wrong, wrong, wrong, wrong, wrong]) await signIn(me, guess);
      },
    ],
    ['once used', (me: Session, code: string) => signIn(me, code)],
  ])('is worth nothing %s', async (_, spoil) => {
    const me = await register();
    const code = await askCode(me);
    await spoil(me, code);
    expect(await signIn(me, code)).toMatchObject({ statusCode: '10001', message: '验证码错误或已过期' });
  });

  test('helps only the account that asked for it, and is in no answer and no log', async () => {
    const [me, other] = [await register(), await register()];
    const answer = await call('v3/auth/smsCode/sendCodeV1', { phoneNumber: PHONE }, me.token);
    const code = sent.get(PHONE)!;
    expect(answer.data).toEqual({ success: true, msg: '' });
    expect(logged).not.toContain(code);
    expect((await signIn(other, code)).statusCode).toBe('10001');
    expect((await signIn(me, code)).statusCode).toBe('10000');
  });

  test('follows the last one after a minute at the earliest, unless that one did not go out', async () => {
    const { token } = await register();
    const ask = async () => (await call('v3/auth/emailCode/sendCode', { email: MAIL }, token)).data.success;
    expect([await ask(), await ask()]).toEqual([true, false]);
    now += MINUTE;
    expect(await ask()).toBe(true);

    let isDown = true;
    server = open({ sendCode: () => (isDown ? Promise.reject(new Error('no gateway')) : Promise.resolve()) });
    const again = await register();
    const retry = () => call('v3/auth/emailCode/sendCode', { email: MAIL }, again.token);
    expect((await retry()).data).toEqual({ success: false, msg: '验证码发送失败，请稍后重试' });
    isDown = false;
    expect((await retry()).data.success).toBe(true);
  });

  test('stays valid when the next one is refused for the day', async () => {
    const me = await register();
    let code = '';
    for (let count = 0; count < 10; count += 1) {
      code = await askCode(me);
      now += MINUTE;
    }
    sent.clear();
    expect(await askCode(me)).toBeUndefined();
    expect((await signIn(me, code)).statusCode).toBe('10000');
  });

  test('is sent to its owner, however often strangers ask for one', async () => {
    const askOften = async (address: string) => {
      for (let count = 0; count < 30; count += 1) {
        const stranger = await register();
        const request = { phoneNumber: PHONE };
        await callServer(server, 'v3/auth/smsCode/sendCodeV1', request, stranger.token, address);
        now += MINUTE;
      }
    };
    await askOften('1.1.1.1');
    sent.clear();
    expect(await askCode(await register())).toMatch(/^\d{6}$/);
    now += MINUTE;

    // Nor is the phone flooded by many of them.
    for (const address of ['2.2.2.2', '3.3.3.3', '4.4.4.4']) await askOften(address);
    sent.clear();
    expect(await askCode(await register())).toBeUndefined();
  });

  test('is sent to its owner where they have used the app, whatever strangers elsewhere have done', async () => {
    const HOME = '2001:db8:0:1::1';
    const ask = async (address: string) => {
      const { token } = await register();
      const request = { phoneNumber: PHONE };
      return (await callServer(server, 'v3/auth/smsCode/sendCodeV1', request, token, address)).data.success;
    };
    const owner = await registerFormal();
    await callServer(server, 'v3/config/app', {}, owner.token, HOME);
    now += MINUTE;
    for (let stranger = 0; stranger < 60; stranger += 1) {
      await ask(`1.1.1.${stranger}`);
      now += MINUTE;
    }
    // The phone itself is still spared at home too.
    const answers = [await ask('2.2.2.2'), await ask(HOME), await ask('2001:db8:0:1::2')];
    expect(answers).toEqual([false, true, false]);

    now += DAY;
    expect([await ask('2.2.2.2'), await ask(HOME)]).toEqual([true, true]);
  });

  test('never goes to an address that would write elsewhere on the console', async () => {
    const { token } = await register();
    const answer = await call('v3/auth/emailCode/sendCode', { email: 'a\u001B[2J@b.cd' }, token);
    expect([answer.status, sent.size]).toEqual([400, 0]);
  });

  test('can be checked before it is spent', async () => {
    const { userId: userid, token } = await register();
    await call('v3/auth/emailCode/sendCode', { email: MAIL }, token);
    const code = sent.get(MAIL)!;
    const check = { email: MAIL, code };
    expect((await call('v3/auth/emailCode/verifyCode', check, token)).data.success).toBe(true);
    const bind = { userid, email: MAIL, emailCode: code };
    expect((await call('v3/auth/verifyEmail/bind', bind, token)).statusCode).toBe('10000');
    expect((await call('v3/auth/emailCode/verifyCode', check, token)).data.success).toBe(false);
    // As when the first answer was lost.
    expect((await call('v3/auth/verifyEmail/bind', bind, token)).statusCode).toBe('10000');
  });
});

test('a phone belongs to one account, and a new one sets the old one free', async () => {
  const [first, second] = [await registerFormal(), await registerFormal('13900139000')];
  const mayBind = async ({ userId, token }: Session) =>
    (await call('v3/auth/verifyPhone', { userid: userId, phoneNumber: PHONE }, token)).data;
  expect([await mayBind(first), await mayBind(second)]).toEqual([{ data: true }, { data: false }]);
  expect(await bindPhone(second, PHONE)).toMatchObject({ statusCode: '10001', message: '手机号已被绑定!' });
  expect(await bindPhone(first, '13700137000')).toMatchObject({ statusCode: '10000' });
  expect(user(first)).toMatchObject({ phone: '13700137000' });
  expect(await bindPhone(second, PHONE)).toMatchObject({ statusCode: '10000' });
});

test('an expired token can be exchanged, one of a deleted account cannot', async () => {
  const { userId, token } = await register();
  now += 31 * DAY;
  expect((await call('v3/config/app', {}, token)).status).toBe(401);
  const renewed = await session('v3/auth/user/loginWithToken', { token });
  expect(renewed.userId).toBe(userId);
  expect((await call('v3/config/app', {}, renewed.token)).status).toBe(200);

  await call('v3/auth/user/deleteFromPhone', { userid: userId }, renewed.token);
  expect((await call('v3/auth/user/loginWithToken', { token })).status).toBe(401);
  expect((await call('v3/config/app', {}, renewed.token)).status).toBe(401);
  expect(server.backend.records.list(userId, 'Preference')).toEqual([]);
});

test('signing out ends the session, with all tokens that it ever had, and no other session', async () => {
  const first = await register();
  const other = server.backend.tokens.issue({ account: first.userId, expiresAt: now + DAY, viewing: false });
  const renew = (token: string) => call('v3/auth/user/loginWithToken', { token });
  now += 31 * DAY;
  const second = (await renew(first.token)).data.token as string;
  now += 31 * DAY;
  const third = (await renew(second)).data.token as string;
  expect((await call('v3/auth/user/signOut', { token: third })).statusCode).toBe('10000');
  const answers = await Promise.all([first.token, second, third, other].map(renew));
  expect(answers.map(({ status }) => status)).toEqual([401, 401, 401, 200]);
});

test('what a visitor had before signing in ends with the session that followed', async () => {
  const [phone, tablet] = [await register(), await register()];
  const signedIn = [(await signIn(phone, await askCode(phone))).data];
  now += MINUTE;
  signedIn.push((await signIn(tablet, await askCode(tablet))).data);
  for (const { token } of signedIn) await call('v3/auth/user/signOut', { token });
  for (const { token } of [phone, tablet]) {
    expect((await call('v3/auth/user/loginWithToken', { token })).status).toBe(401);
  }
});

test('a visitor who stays one goes on when the account is deleted that they could have opened', async () => {
  const [phone, tablet] = [await register(), await register()];
  await signIn(phone, await askCode(phone));
  now += MINUTE;
  const { data } = await signIn(tablet, await askCode(tablet));
  await call('v3/auth/user/deleteFromPhone', { userid: phone.userId }, phone.token);
  const answers = [data, tablet].map(({ token }) => call('v3/auth/user/loginWithToken', { token }));
  expect((await Promise.all(answers)).map(({ status }) => status)).toEqual([401, 200]);
});

test('an endless e-mail address is refused at once', async () => {
  const { token } = await register();
  const start = process.cpuUsage();
  const answer = await call('v3/auth/verifyEmail', { email: `a@${'a.'.repeat(100_000)}` }, token);
  expect(answer.status).toBe(400);
  // Microseconds of the processor, which other programs don't stretch.
  expect(process.cpuUsage(start).user).toBeLessThan(1_000_000);
});

test('WeChat signs in only where a test has switched its stand-in on', async () => {
  const body = { wxCode: 'anna' };
  expect((await call('v3/auth/user/loginV2', body, (await register()).token)).statusCode).toBe('10001');

  server = open({ exchangeWeChatCode: fakeWeChat });
  const [first, second] = [await register(), await register()];
  await call('v3/auth/verifyWechat/bind', { userid: first.userId, ...body }, first.token);
  expect(user(first)).toMatchObject({ isFormal: true, wxOpenId: 'fake-open-anna' });
  expect((await session('v3/auth/user/loginV2', body, second.token)).userId).toBe(first.userId);
});

test('test accounts open by name and pass phrase, and only where they are switched on', async () => {
  expect(await openTestAccount('')).toMatchObject({ statusCode: '10001' });
  server = open({ testAccountSecret: 'phrase' });
  expect(await openTestAccount('')).toMatchObject({ statusCode: '10001' });
  const first = await openTestAccount('phrase');
  expect(first.data.name).toBe('Test001');
  expect((await openTestAccount('phrase')).data.userId).toBe(first.data.userId);
});

test('who guesses the pass phrase of the test accounts has few tries, with however many visitors', async () => {
  server = open({ testAccountSecret: 'phrase' });
  const guess = async (_: unknown, number: number) => (await openTestAccount(`${number}`)).message;
  const messages = await Promise.all(Array.from({ length: 12 }, guess));
  expect(messages.filter((message) => message === '口令错误')).toHaveLength(10);
  expect((await openTestAccount('phrase')).statusCode).toBe('10001');
  now += 60 * MINUTE;
  expect((await openTestAccount('phrase')).statusCode).toBe('10000');
});

test('looking at an account takes a code that works once, and ends after two hours', async () => {
  const owner = await registerFormal();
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
  expect(remove.statusCode).toBe('10001');
  expect((await call('v3/config/app', {}, token)).status).toBe(200);
  now += 120 * MINUTE;
  expect((await call('v3/config/app', {}, token)).status).toBe(401);
  expect((await call('v3/auth/user/loginWithToken', { token })).status).toBe(401);
});

test('a browser gets in when a formal user confirms its QR code, and nobody else gets in with it', async () => {
  const browser = (await call('web/v1/auth/qrlogin/session', {})).data;
  const { sessionId, secret } = browser;
  const [visitor, formal] = [await register(), await registerFormal()];
  const claim = (with_: unknown) => call('web/v1/auth/qrlogin/claim', { sessionId, secret: with_ });
  const confirm = ({ token }: Session) => call('web/v1/auth/qrlogin/confirm', { sessionId }, token);

  const info = await call('web/v1/auth/qrlogin/session-info', { sessionId }, formal.token);
  expect(info.data).toMatchObject({ clientIp: 'here', createdAt: '2025-03-07T00:00:00.000Z' });
  expect((await confirm(visitor)).statusCode).toBe('10001');
  expect((await claim(secret)).data).toEqual({ confirmed: false });
  expect((await confirm(formal)).statusCode).toBe('10000');
  expect((await claim('guess')).statusCode).toBe('10001');
  expect((await claim(secret)).data).toMatchObject({ userId: formal.userId });
  expect((await claim(secret)).statusCode).toBe('10001');
});

test('beside a QR code, memory keeps no more than a browser says of itself', async () => {
  const headers = { 'User-Agent': 'x'.repeat(15_000) };
  const question = { method: 'POST', headers, body: '{}' };
  const address = 'http://localhost/api/web/v1/auth/qrlogin/session';
  const { data } = (await (await server.handle(new Request(address, question))).json()) as Answer;
  expect(server.backend.webSignIns.find(data.sessionId as string, now)?.userAgent).toBe('');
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
    const expired = server.backend.tokens.issue({ account: old.userId, expiresAt: now, viewing: false });
    const before = everything();

    const own = { ...body, uid: me.userId, userid: me.userId };
    for (const token of [undefined, 'made-up', expired]) {
      expect((await call(path, own, token)).status).toBe(401);
    }
    // Somebody else's token with my id, then my token with somebody else's id.
    expect((await call(path, own, other.token)).statusCode).toBe('10001');
    const foreign = { ...body, userid: other.userId };
    expect((await call(path, foreign, me.token)).statusCode).toBe('10001');
    expect(everything()).toEqual(before);
    expect(sent.size).toBe(0);
  });
});
