/*
 * Drives `BindStore` and `bindWeChat` down to the HTTP calls and checks what was sent and which
 * toasts came up. Before each test a fresh memory device and a signed-in account are put in place,
 * `fetch` is replaced by one that records path and body and answers with success, and the sync is
 * made to fail. The lists of calls and toasts are shared by the tests, so they start empty each
 * time.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { installSession } from '#account/installSession.ts';
import { userStore } from '#account/userStore.ts';
import { toast } from '#core/ports.ts';
import { device } from '#platform/device/device.ts';
import { createMemoryDevice, type MemoryDevice } from '#platform/device/memory/memoryDevice.ts';
import { SyncManager } from '#sync/SyncManager.ts';
import { BindStore, bindWeChat } from './BindStore.ts';

const USER = '65a000000000000000000001';

let memory: MemoryDevice;
let toasts: string[];
let sent: [string, unknown][];

beforeEach(() => {
  memory = createMemoryDevice();
  device.fill(memory);
  installSession();
  userStore.setBoth(USER, 'token');
  toasts = [];
  sent = [];
  const keep = ({ text1 = '' }) => void toasts.push(text1);
  toast.fill({ error: keep, success: keep, info: keep });
  vi.stubGlobal('fetch', async (address: string, { body }: RequestInit) => {
    sent.push([address.split('/v3/')[1]!, JSON.parse(body as string)]);
    return Response.json({ statusCode: '10000', data: { data: true } });
  });
  vi.spyOn(console, 'warn').mockImplementation(() => {});
  vi.spyOn(console, 'log').mockImplementation(() => {});
  // As without a network: the next full sync brings the record.
  vi.spyOn(SyncManager.getInstance(), 'syncInitData').mockRejectedValue(new Error('offline'));
});
afterEach(() => {
  vi.unstubAllGlobals();
  vi.restoreAllMocks();
});

test('a second press does not use up the code', async () => {
  const leavePage = vi.fn();
  const store = new BindStore('phone', leavePage);
  store.entry.setContact('13800138000');
  store.entry.setCode('123456');
  // The first call sets `isBusy` before it waits for anything, so the second returns without a
  // request. That leaves one check and one bind.
  await Promise.all([store.bind(), store.bind()]);
  expect(sent).toEqual([
    ['auth/verifyPhone', { userid: USER, phoneNumber: '13800138000' }],
    ['auth/verifyPhone/bind', { userid: USER, phoneNumber: '13800138000', smsCode: '123456' }],
  ]);
  expect([toasts, leavePage.mock.calls.length]).toEqual([['绑定成功!'], 1]);
});

test('when the answer is lost, the account says what is bound', async () => {
  const sync = vi.spyOn(SyncManager.getInstance(), 'syncInitData');
  const store = new BindStore('email', () => {});
  // An e-mail address is bound without a check beforehand, so the lost call is the bind itself.
  // The server may have carried it out, hence the sync.
  vi.stubGlobal('fetch', () => Promise.reject(new TypeError('Failed to fetch')));
  await store.bind();
  expect(toasts).toEqual(['网络错误，请稍后重试']);
  expect(sync).toHaveBeenCalledOnce();
});

test('WeChat is bound with its grant; a refusal says so', async () => {
  // Not awaited yet, because the promise settles only after WeChat has answered, which the next
  // line makes it do.
  const refused = bindWeChat();
  memory.weChatSdk.answer({ type: 'SendAuth.Resp', errCode: -2 });
  await refused;
  expect([sent, toasts]).toEqual([[], ['登录失败!']]);

  const granted = bindWeChat();
  memory.weChatSdk.grant('abc');
  await granted;
  expect(sent).toEqual([['auth/verifyWechat/bind', { userid: USER, wxCode: 'abc' }]]);
  expect(toasts.at(-1)).toBe('绑定成功!');
});
