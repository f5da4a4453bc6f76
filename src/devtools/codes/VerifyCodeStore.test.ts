import { beforeEach, expect, test, vi } from 'vitest';
import * as calls from '#account/accountCalls.ts';
import { toastStore } from '#ui/overlays/showToast.ts';
import { VerifyCodeStore } from './VerifyCodeStore.ts';

vi.mock('#account/accountCalls.ts', { spy: true });

let store: VerifyCodeStore;

beforeEach(() => {
  vi.useFakeTimers();
  store = new VerifyCodeStore();
  store.setPhoneNumber('13800025122');
  return () => void vi.useRealTimers();
});

test('a code is checked, and stands in no log line', async () => {
  store.setCode('482913');
  vi.mocked(calls.verifyCodeApi).mockResolvedValueOnce({ success: false, msg: '验证码错误' });
  await store.handleVerifyCode();
  expect(toastStore.toasts.at(-1)!.title).toBe('验证码错误');
  expect(store.code).toBe('482913');
  vi.mocked(calls.verifyCodeApi).mockResolvedValueOnce({ success: true, msg: '' });
  await store.handleVerifyCode();
  expect(store).toMatchObject({ code: '', phoneNumber: '13800025122', isBusy: false });
  expect(store.logs).toHaveLength(6);
  expect(store.logs.join()).not.toContain('482913');
});

test('a batch goes on past failures; a failed call has a text of its own', async () => {
  const send = vi.mocked(calls.sendCodeApi);
  send.mockResolvedValueOnce({ success: true, msg: '' });
  send.mockResolvedValueOnce({ success: false, msg: '发送太频繁' });
  send.mockResolvedValue(null);
  const batch = store.handleBatchSendCode(['1', '2', '3']);
  await vi.advanceTimersByTimeAsync(500);
  expect(store).toMatchObject({ isBatchBusy: true, results: [], progress: { current: 3, total: 3 } });
  await vi.runAllTimersAsync();
  await batch;
  expect(store.results.map(({ message }) => message)).toEqual(['发送成功', '发送太频繁', '发送失败']);
  expect(store.logs[0]).toContain('批量发送完成：成功 1 个，失败 2 个');

  // The newest twenty lines stay.
  await store.handleBatchSendCode([]);
  for (let time = 0; time < 6; time++) await store.handleSendCode();
  expect(store.logs).toHaveLength(20);
  expect(store.logs[0]).toContain('验证码发送失败: ');
});

test('a batch ends with the page', async () => {
  vi.mocked(calls.sendCodeApi).mockClear().mockResolvedValue({ success: true, msg: '' });
  const batch = store.handleBatchSendCode(['1', '2', '3']);
  await vi.advanceTimersByTimeAsync(100);
  store.close();
  await batch;
  expect(calls.sendCodeApi).toHaveBeenCalledOnce();
  expect(vi.getTimerCount()).toBe(0);
});
