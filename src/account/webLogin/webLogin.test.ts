/*
 * Follows a web sign-in from the scanned text to the browser being let in. Two tables check the
 * reading of codes and the naming of browsers; the other tests drive a `QrScannerStore` whose
 * dialogs, toasts and server calls end up in arrays. The arrays are emptied before each test, but
 * `answers` is not, so a test sets it before it calls `scan`.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import type { ConfirmDialog } from '#account/ConfirmDialogs.ts';
import { installSession } from '#account/installSession.ts';
import { userStore } from '#account/userStore.ts';
import { toast } from '#core/ports.ts';
import { openTestRealm } from '#core/testing/openTestRealm.ts';
import { device, type SystemSettings } from '#platform/device/device.ts';
import { createMemoryDevice } from '#platform/device/memory/memoryDevice.ts';
import { describeBrowser } from './handleWebLoginConfirm.ts';
import { parseWebLoginSessionId, QrScannerStore } from './QrScannerStore.ts';

const UUID = '0A1B2C3D-0000-4000-8000-0123456789AB';

// The link may stand inside other text and in any case; its id ends at `&` and is decoded, so
// `abc%20d&x=1` gives `abc d`. A lone `%` can't be decoded and stays. A bare UUID has to be the
// whole text apart from surrounding blanks.
test.each([
  ['看 MORVELTA://WEBLOGIN?SESSIONID=abc%20d&x=1 吧', 'abc d'],
  ['morvelta://weblogin?sessionId=50%', '50%'],
  [` ${UUID}\n`, UUID],
  [`id ${UUID}`, null],
  ['https://example.com', null],
  ['', null],
])('the code "%s" leads to the session %s', (text, id) => {
  expect(parseWebLoginSessionId(text)).toBe(id);
});

const CHROME = 'Mozilla/5.0 (Windows NT 10.0; Win64; x64) AppleWebKit/537.36 Chrome/120.0.0.0 Safari/537.36';
// The last but one row exceeds 72 characters: `Version/1 ` has 10, the y's 60, so ` S` fills the
// rest before the ellipsis.
test.each([
  [CHROME, 'Chrome/120.0.0.0 · Windows NT 10.0'],
  [`${CHROME} Edg/120.0.1`, 'Edg/120.0.1 · Windows NT 10.0'],
  [
    'Mozilla/5.0 (Macintosh; Intel Mac OS X 10_15_7) AppleWebKit/605 Version/17.1 Safari/605',
    'Version/17.1 Safari · Mac OS X 10.15.7',
  ],
  ['x'.repeat(90), 'x'.repeat(48)],
  [`Version/1 ${'y'.repeat(60)} Safari Linux`, `Version/1 ${'y'.repeat(60)} S…`],
  [' ', '未知设备'],
])('the browser "%s" shows as "%s"', (userAgent, text) => {
  expect(describeBrowser(userAgent)).toBe(text);
});

let dialogs: ConfirmDialog[];
const dialogStore = {
  show: (dialog: ConfirmDialog) => void dialogs.push(dialog),
  // Resolves as soon as the dialog is noted, not when it is answered; a test presses the button
  // itself.
  offer: async (dialog: ConfirmDialog) => void dialogs.push(dialog),
};
let toasts: string[];
let answers: Record<string, unknown>;
let asked: string[];

beforeEach(async () => {
  device.fill(createMemoryDevice());
  const { user } = await openTestRealm();
  installSession();
  userStore.setBoth(user._id, 'token');
  dialogs = [];
  toasts = [];
  asked = [];
  const keep = ({ text1 = '' }) => void toasts.push(text1);
  toast.fill({ error: keep, success: keep, info: keep });
  vi.stubGlobal('fetch', async (address: string) => {
    // The last part of the path names the call, and `answers` is keyed by it. A call without an
    // answer fails as `fetch` does without a network.
    const call = address.split('/').at(-1)!;
    asked.push(call);
    if (!answers[call]) throw new TypeError('Failed to fetch');
    return Response.json(answers[call]);
  });
  for (const level of ['log', 'error'] as const) vi.spyOn(console, level).mockImplementation(() => {});
});
afterEach(() => {
  vi.unstubAllGlobals();
  vi.restoreAllMocks();
});

function scan(): () => void {
  const leavePage = vi.fn();
  const store = new QrScannerStore({
    askForCamera: async () => true,
    dialogStore,
    leavePage,
  });
  // The first text is no code and is passed over; the first UUID is handed over, and the second
  // finds that already done.
  for (const text of ['a menu', UUID, UUID]) store.onRead(text);
  return leavePage;
}

test('the user sees who asks before the browser is let in, and only one code counts', async () => {
  // Without `createdAt` the time falls back to an empty text, which is no valid date, hence 未知 in
  // the dialog.
  const info = { clientIp: ' 10.0.0.7 ', userAgent: CHROME };
  answers = { 'session-info': { statusCode: '10000', data: info }, confirm: { statusCode: '10000' } };
  // Needs no waiting: `onRead` leaves the page in the same call, before the server has answered.
  expect(scan()).toHaveBeenCalledOnce();
  await vi.waitFor(() => expect(dialogs).toHaveLength(1));
  expect(dialogs[0]?.detail).toContain(
    '\n\n发起方 IP：10.0.0.7\n设备：Chrome/120.0.0.0 · Windows NT 10.0\n时间：未知',
  );
  // `confirm` must not be asked for until the user presses the button.
  expect(asked).toEqual(['session-info']);
  dialogs[0]?.onPressSure();
  await vi.waitFor(() => expect(toasts).toEqual(['网页登录成功']));
});

// In turn: the call fails, the server refuses with its own message, and the server agrees but
// sends no data to describe the browser.
test.each([
  [undefined, '服务器异常'],
  [{ statusCode: '10001', message: '二维码已失效' }, '二维码已失效'],
  [{ statusCode: '10000' }, '二维码已失效，请刷新后重试'],
])('without knowing who asks (%j) there is no dialog, but one message', async (answer, message) => {
  answers = { 'session-info': answer };
  scan();
  await vi.waitFor(() => expect(toasts).toEqual([message]));
  expect(dialogs).toEqual([]);
});

test('a camera that only the system can allow again leads to its settings', async () => {
  const openApp = vi.fn(async () => {});
  const systemSettings = { openApp, isCameraBlocked: async () => true } as Partial<SystemSettings>;
  device.fill({ ...createMemoryDevice(), systemSettings: systemSettings as SystemSettings });
  const store = new QrScannerStore({
    askForCamera: async () => false,
    dialogStore,
    leavePage: () => {},
  });
  await store.requestPermission();
  expect(store.permission).toBe('denied');
  // `requestPermission` resolves before the dialog shows, which comes 600 ms later on the real
  // clock. `waitFor` gives up after 1000 ms by default, so a much longer delay needs a longer
  // timeout here.
  await vi.waitFor(() => expect(dialogs).toHaveLength(1));
  dialogs[0]?.onPressSure();
  expect(openApp).toHaveBeenCalledOnce();
});
