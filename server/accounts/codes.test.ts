/*
 * Runs the sending and checking of verification codes against a server with its database in
 * memory, mostly through the calls that a client would make. The tests share three variables with
 * that server: `now` is its clock, `sent` holds the latest code for each recipient and `logged`
 * gathers its log. They start afresh before each test, and a test lets time pass by adding to
 * `now`. Limits on asking are therefore checked by exact distances in time, without waiting.
 */
import { beforeEach, describe, expect, test } from 'vitest';
import { createServer, type Server } from '../createServer.ts';
import { accountCalls, type Session } from '../testing/accountCalls.ts';
import { callServer } from '../testing/callServer.ts';

const MINUTE = 60_000;
const DAY = 24 * 60 * MINUTE;
const PHONE = '13800138000';
const MAIL = 'someone@example.com';

let now: number;
let server: Server;
let sent: Map<string, string>;
let logged: string;

/**
 * Options come last, so a test can replace the `sendCode` given here.
 */
const open = (options = {}) =>
  createServer({
    dataFolder: ':memory:',
    // A function and not a value: `now += MINUTE` in a test must reach a server that is already
    // running.
    clock: () => now,
    log: (entry) => {
      logged += JSON.stringify(entry);
    },
    sendCode: async ({ to, code }) => void sent.set(to, code),
    ...options,
  });

beforeEach(() => {
  // Months count from zero, so this is midnight UTC on 7 March 2025.
  now = Date.UTC(2025, 2, 7);
  sent = new Map();
  logged = '';
  server = open();
});

/**
 * Takes a function because `server` and `sent` are still unset when this line runs, and are
 * replaced before each test.
 */
const { call, register, askCode, signIn, registerFormal } = accountCalls(() => ({ server, sent }));

describe('a code', () => {
  test.each([
    ['ten minutes later', async () => void (now += 10 * MINUTE)],
    [
      'after five wrong tries',
      async (me: Session, code: string) => {
        // A drawn code of 000000 would make that guess right, so 111111 is tried in that case.
        const wrong = code === '000000' ? '111111' : '000000';
        for (const guess of [wrong, wrong, wrong, wrong, wrong]) await signIn(me, guess);
      },
    ],
    ['once used', (me: Session, code: string) => signIn(me, code)],
  ])('is worth nothing %s', async (_, spoil) => {
    const me = await register();
    const code = await askCode(me);
    await spoil(me, code);
    // One status and one message for all three reasons: the answer does not tell which of them
    // applied.
    expect(await signIn(me, code)).toMatchObject({ statusCode: '10001', message: '验证码错误或已过期' });
  });

  test('helps only the account that asked for it, and is in no answer and no log', async () => {
    const [me, other] = [await register(), await register()];
    const answer = await call('v3/auth/smsCode/sendCodeV1', { phoneNumber: PHONE }, me.token);
    const code = sent.get(PHONE)!;
    expect(answer.data).toEqual({ success: true, msg: '' });
    expect(logged).not.toContain(code);
    // The other account tries first. That the code still works for `me` afterwards shows that such
    // a try does not spend it.
    expect((await signIn(other, code)).statusCode).toBe('10001');
    expect((await signIn(me, code)).statusCode).toBe('10000');
  });

  test('follows the last one after a minute at the earliest, unless that one did not go out', async () => {
    const { token } = await register();
    const ask = async () => (await call('v3/auth/emailCode/sendCode', { email: MAIL }, token)).data.success;
    expect([await ask(), await ask()]).toEqual([true, false]);
    // Exactly 60,000 ms are enough: the limit itself already counts as a minute later.
    now += MINUTE;
    expect(await ask()).toBe(true);

    let isDown = true;
    server = open({ sendCode: () => (isDown ? Promise.reject(new Error('no gateway')) : Promise.resolve()) });
    // The new server has a database of its own, so the earlier token is of no use there.
    const again = await register();
    const retry = () => call('v3/auth/emailCode/sendCode', { email: MAIL }, again.token);
    expect((await retry()).data).toEqual({ success: false, msg: '验证码发送失败，请稍后重试' });
    isDown = false;
    // The clock has not moved since the failed try, so a code that did not go out starts no minute
    // of waiting.
    expect((await retry()).data.success).toBe(true);
  });

  test('stays valid when the next one is refused for the day', async () => {
    const me = await register();
    let code = '';
    for (let count = 0; count < 10; count += 1) {
      code = await askCode(me);
      // Also runs after the tenth code, so that the refusal below comes from the count and not
      // from the minute between two codes.
      now += MINUTE;
    }
    sent.clear();
    expect(await askCode(me)).toBeUndefined();
    expect((await signIn(me, code)).statusCode).toBe('10000');
  });

  test('is sent to its owner, however often strangers ask for one', async () => {
    const askOften = async (address: string) => {
      // Each try comes from a new visitor and a minute after the last one, which leaves the shared
      // address and the phone number as what can be counted.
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
    // Both succeed without a pause, so different visitors at different addresses do not wait for
    // each other's minute.
    expect([await ask('2.2.2.2'), await ask(HOME)]).toEqual([true, true]);
  });

  test('never goes to an address that would write elsewhere on the console', async () => {
    const { token } = await register();
    // U+001B is the escape character that starts a terminal command. The pattern for addresses
    // lets it pass, so only the check for printable characters in contact.ts stops this one.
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
    // Binding has spent the code, unlike the check before it. The same binding sent again below
    // still counts as done.
    expect((await call('v3/auth/emailCode/verifyCode', check, token)).data.success).toBe(false);
    // As when the first answer was lost.
    expect((await call('v3/auth/verifyEmail/bind', bind, token)).statusCode).toBe('10000');
  });
});
