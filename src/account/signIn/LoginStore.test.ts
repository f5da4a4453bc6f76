/*
 * Takes `LoginStore` and its `CodeEntry` through agreement, sign-in and the pause between two
 * codes, and looks at the request bodies, the toasts and the stored account. Each test starts on a
 * fake clock with a visitor's account in `userStore`. `fetch` answers with whatever `data` holds
 * at that moment, so a test sets the next answer by assigning to it.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { installSession } from '#account/installSession.ts';
import { userStore } from '#account/userStore.ts';
import { toast } from '#core/ports.ts';
import { device } from '#platform/device/device.ts';
import { createMemoryDevice, type MemoryDevice } from '#platform/device/memory/memoryDevice.ts';
import { LoginStore } from './LoginStore.ts';

const VISITOR = '65a000000000000000000001';
const USER = '65a000000000000000000002';

let memory: MemoryDevice;
let toasts: string[];
let sent: unknown[];
let data: unknown;
let store: LoginStore;
const leavePage = vi.fn();

beforeEach(() => {
  vi.useFakeTimers({ now: Date.UTC(2025, 2, 7) });
  memory = createMemoryDevice();
  device.fill(memory);
  installSession();
  userStore.setBoth(VISITOR, 'token');
  toasts = [];
  sent = [];
  data = { userId: USER, token: 'new' };
  const keep = ({ text1 = '' }) => void toasts.push(text1);
  toast.fill({ error: keep, success: keep, info: keep });
  vi.stubGlobal('fetch', async (_: string, { body }: RequestInit) => {
    sent.push(JSON.parse(body as string));
    return Response.json({ statusCode: '10000', data });
  });
  for (const level of ['log', 'warn'] as const) vi.spyOn(console, level).mockImplementation(() => {});
  // Made once for the whole file, so its calls have to be forgotten before each test.
  leavePage.mockClear();
  store = new LoginStore(leavePage);
});
afterEach(() => {
  store.dispose();
  vi.useRealTimers();
  vi.unstubAllGlobals();
  vi.restoreAllMocks();
});

test('signing in waits for the user to agree, and then goes on by itself, once', async () => {
  store.entry.setContact('13800138000');
  store.entry.setCode('123456');
  await store.signIn();
  store.dismissAgreement();
  // Nothing is pending after the dismissal, so this only sets `isAgreed`. The toggle below takes
  // it back for the second round.
  await store.agree();
  expect([sent, store.pendingWay]).toEqual([[], null]);

  store.toggleAgreed();
  await store.signIn();
  expect(store.pendingWay).toBe('code');
  // `agree` gets as far as setting `isSigningIn` before it first waits, so the `signIn` beside it
  // returns without a request.
  await Promise.all([store.agree(), store.signIn()]);
  expect(sent).toEqual([{ uid: VISITOR, phoneNumber: '13800138000', smsCode: '123456' }]);
  expect(leavePage).toHaveBeenCalledOnce();
  expect([userStore.qbid, userStore.token]).toEqual([USER, 'new']);
  // The toast comes after the account has been stored, and `signIn` doesn't wait for that.
  await vi.waitFor(() => expect(toasts).toEqual(['登录成功!']));
});

test('WeChat signs in with its grant; a refusal and a missing WeChat say so', async () => {
  store.toggleAgreed();
  const refused = store.signIn('weChat');
  memory.weChatSdk.answer({ type: 'SendAuth.Resp', errCode: -2 });
  await refused;
  memory.weChat = null;
  await store.signIn('weChat');
  expect([sent, toasts]).toEqual([[], ['登录失败!', '登录失败!']]);

  // The device above has no WeChat any more, so the third attempt needs another one.
  memory = createMemoryDevice();
  device.fill(memory);
  const granted = store.signIn('weChat');
  memory.weChatSdk.grant('abc');
  await granted;
  expect(sent).toEqual([{ uid: VISITOR, wxCode: 'abc' }]);
});

// Each row holds a mode, a contact to turn down, one to accept, and the message. '12800138000'
// fails because its second digit is not 3 to 9, '138001380001' because it has 12 digits, and 'a@b'
// because no dot follows the @.
test.each([
  ['phone', '12800138000', '13800138000', '请输入正确的手机号'],
  ['phone', '138001380001', '19900138000', '请输入正确的手机号'],
  ['email', 'a@b', 'a@b.c', '请输入正确的邮箱地址'],
  ['email', 'a b@c.d', 'ab@c.d.e', '请输入正确的邮箱地址'],
  ['email', 'a@@b.c', 'A+1@b-c.d', '请输入正确的邮箱地址'],
] as const)('a code by %s is not sent to %s, but to %s', async (type, bad, good, message) => {
  store.setMode(type);
  data = { success: true, msg: '' };
  store.entry.setContact(bad);
  await store.entry.requestCode();
  expect([store.entry.isValid, sent, toasts]).toEqual([false, [], [message]]);
  // Works because a contact that was turned down starts no pause, and so doesn't lock the field.
  store.entry.setContact(good);
  await store.entry.requestCode();
  expect(Object.values(sent[0]!)).toEqual([good]);
});

test('another code can be asked for a minute after the last one, also when the app slept meanwhile', async () => {
  const { entry } = store;
  entry.setContact('13800138000');
  data = { success: false, msg: '发送太频繁' };
  await entry.requestCode();
  expect([toasts, entry.secondsLeft]).toEqual([['发送太频繁'], 0]);

  data = { success: true, msg: '' };
  // One request went out for the refused code above and one for this pair, whose second call finds
  // `isSending` set: 2 in all. The pause then keeps the first number in place.
  await Promise.all([entry.requestCode(), entry.requestCode()]);
  entry.setContact('13900139000');
  expect([sent.length, entry.secondsLeft, entry.contact]).toEqual([2, 60, '13800138000']);
  vi.advanceTimersByTime(1000);
  expect(entry.secondsLeft).toBe(59);
  // Moves the clock without running the interval, as sleep does. The clock now stands 59 s after
  // the code went out and the next tick comes at 60 s, so `secondsLeft` drops from 59 to 0 at
  // once. Counting ticks would give 58.
  vi.setSystemTime(Date.now() + 58_000);
  vi.advanceTimersByTime(1000);
  expect(entry.secondsLeft).toBe(0);
  expect(vi.getTimerCount()).toBe(0);
});
