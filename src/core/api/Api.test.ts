/*
 * Runs `Api` against a transport function that plays the server, with device, toast and session
 * ports that live in memory. The variables below are shared by the ports and the tests: a test
 * sets the account, the guest flag or the renewal's outcome, makes its calls, then reads the
 * counters and toasts. The session reads these variables anew at each question, so a change made
 * while a call is under way reaches `Api`. `beforeEach` must reset them all, or one test's counts
 * would run into the next.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { type RenewalResult, session, toast } from '#core/ports.ts';
import { GlobalConst } from '#core/shared/GlobalConst.ts';
import { device } from '#platform/device/device.ts';
import { createMemoryDevice } from '#platform/device/memory/memoryDevice.ts';
import { Api } from './Api.ts';
import { API_PATHS } from './apiPaths.ts';

const SUCCESS = { statusCode: '10000', data: { id: 1 } };
const reply = (status: number, body: unknown) => Response.json(body, { status });

let account = { userId: 'ann', token: 'old' };
let isGuest = false;
let renewalResult: RenewalResult = 'renewed';
let renewals = 0;
let signOuts = 0;
let toasts: string[] = [];

/**
 * `void` drops the new length that `push` returns, so that `error` gives back nothing.
 */
const recordedToasts = () => ({
  error: ({ text1 = '' }) => void toasts.push(text1),
  success: vi.fn(),
  info: vi.fn(),
});

/**
 * Needs no reset between tests: `finally` empties it as soon as a renewal settles, whatever its
 * outcome.
 */
let renewal: Promise<RenewalResult> | null = null;

/**
 * Counts at once but changes the token only after the await. A call refused in between still finds
 * the old token and has to join this renewal.
 */
async function renew(): Promise<RenewalResult> {
  renewals++;
  await Promise.resolve();
  if (renewalResult === 'renewed') account = { ...account, token: 'new' };
  return renewalResult;
}

const recordedSession = () => ({
  getUid: () => account.userId,
  getToken: () => account.token,
  isCurrentUserGuest: () => isGuest,
  // As the real one, it runs one renewal at a time.
  tryRenewAccessToken: () => (renewal ??= renew().finally(() => (renewal = null))),
  // The account is emptied only after the await. Until then a second refused call still finds its
  // user signed in, and only the flag in `signOutOnce` keeps it from signing out again.
  logoutUser: async () => {
    signOuts++;
    await Promise.resolve();
    account = { userId: '', token: '' };
  },
});

beforeEach(() => {
  account = { userId: 'ann', token: 'old' };
  isGuest = false;
  renewalResult = 'renewed';
  renewals = 0;
  signOuts = 0;
  toasts = [];
  device.fill(createMemoryDevice());
  toast.fill(recordedToasts());
  session.fill(recordedSession());
  // The spies silence the console and also record it: the test of the log lines reads their calls.
  vi.spyOn(console, 'log').mockImplementation(() => {});
  vi.spyOn(console, 'error').mockImplementation(() => {});
});
afterEach(() => vi.restoreAllMocks());

/** A server that knows only the token "new". */
function strictServer() {
  // One entry for each request in order of arrival, null where no Authorization header came, so
  // the length also counts the sends.
  const tokens: (string | null)[] = [];
  const transport = async (_address: string, request: RequestInit) => {
    const token = new Headers(request.headers).get('Authorization');
    tokens.push(token);
    return token === 'Bearer new' ? reply(200, SUCCESS) : reply(401, { statusCode: '401' });
  };
  return { tokens, transport };
}

/**
 * Settles only through the abort signal; a request without one would hang for good.
 */
const silent = (_address: string, { signal }: RequestInit) =>
  new Promise<Response>((_, reject) => signal?.addEventListener('abort', () => reject(new Error('timeout'))));

// Each row holds the HTTP status, the body, the fields expected in the result and the toasts
// shown. Code 10001 shows the server's message, unless it is empty. In the row with code 5 the
// body's own `success: true` must lose to false. The 401 with a null body fails in parsing, before
// its status is looked at, so it counts as no answer and starts no renewal.
test.each([
  [200, SUCCESS, { success: true, data: { id: 1 }, errCode: '', errMsg: '' }, []],
  [
    200,
    { statusCode: '10001', message: '验证码错误' },
    { success: false, errMsg: '验证码错误' },
    ['验证码错误'],
  ],
  [200, { statusCode: '10001' }, { success: false, errMsg: '' }, []],
  [200, { statusCode: '5', data: 7, success: true }, { success: false, statusCode: '5', data: 7 }, []],
  [502, { message: 'busy' }, { success: false, errCode: 'E_0001', errMsg: 'busy', data: {} }, []],
  [401, null, { success: false, errCode: 'E_0001', errMsg: '服务器异常', data: {} }, []],
])('status %i with %j', async (status, body, result, shown) => {
  const api = new Api({ transport: async () => reply(status, body) });
  expect(await api.post('any')).toMatchObject(result);
  expect(toasts).toEqual(shown);
  expect(renewals).toBe(0);
});

test('parallel calls with a refused token share one renewal and are repeated once each', async () => {
  const { tokens, transport } = strictServer();
  const results = await Promise.all([new Api({ transport }).post('a'), new Api({ transport }).post('b')]);
  expect(results.map(({ success }) => success)).toEqual([true, true]);
  expect(renewals).toBe(1);
  // Both calls go out with the old token before either is refused; each is then sent once more
  // with the new one.
  expect(tokens).toEqual(['Bearer old', 'Bearer old', 'Bearer new', 'Bearer new']);
});

test('a refusal that arrives after the renewal only repeats the call', async () => {
  const { transport } = strictServer();
  const api = new Api({ account: { userId: 'ann', token: 'old' }, transport });
  // The client keeps its own copy of the account with "old", so its first request is refused. The
  // session's token already differs from it, and the call is repeated without a renewal.
  account.token = 'new';
  expect((await api.post('a')).success).toBe(true);
  expect(renewals).toBe(0);
});

test('parallel calls whose renewal is refused sign the user out once', async () => {
  renewalResult = 'refused';
  const { tokens, transport } = strictServer();
  const results = await Promise.all([new Api({ transport }).post('a'), new Api({ transport }).post('b')]);
  expect(results.map(({ success }) => success)).toEqual([false, false]);
  // One request for each call: after a refused renewal nothing is repeated.
  expect(tokens).toHaveLength(2);
  expect(signOuts).toBe(1);
  expect(toasts).toEqual(['为您账号安全,请重新登陆']);
});

test('no network during the renewal keeps the user signed in', async () => {
  // An unreachable server says nothing about the token, so the call ends as a network failure
  // before any sign-out.
  renewalResult = 'unreachable';
  expect(await new Api(strictServer()).post('a')).toMatchObject({ success: false, errCode: 'E_0001' });
  expect([signOuts, toasts]).toEqual([0, []]);
});

test('a refused visitor stays', async () => {
  isGuest = true;
  renewalResult = 'refused';
  expect(await new Api(strictServer()).post('a')).toMatchObject({ success: false, errCode: 'E_GUEST_AUTH' });
  expect([signOuts, toasts]).toEqual([0, ['网络异常，请稍后重试']]);
});

test('a refusal meant for a former account does nothing to the present one', async () => {
  const { tokens, transport } = strictServer();
  // `post` runs up to the transport without a pause, so the request has left with ann's token when
  // the next line signs bob in. Bob's token would be accepted, yet the call must not be repeated
  // with it.
  const call = new Api({ transport }).post('a');
  account = { userId: 'bob', token: 'new' };
  expect((await call).success).toBe(false);
  expect([tokens.length, renewals, signOuts, toasts]).toEqual([1, 0, 0, []]);
});

test('the renewal itself is never renewed', async () => {
  const { tokens, transport } = strictServer();
  const refusal = await new Api({ transport }).post(API_PATHS.POST_AUTH_LOGIN_WITH_TOKEN, {});
  expect(refusal).toMatchObject({ success: false, statusCode: '401' });
  // A refusal passes on the server's body, which has no `errCode`; a value here would mean that
  // the failure was taken for a missing answer.
  expect(refusal.errCode).toBeUndefined();
  expect([tokens.length, renewals, signOuts, toasts]).toEqual([1, 0, 0, []]);
});

test.each([API_PATHS.POST_AUTH_LOGIN_WITH_TOKEN, API_PATHS.POST_REGISTER_VISITOR])(
  '%s ends when the server keeps silent',
  async (path) => {
    // Takes the place of the real timer, so the test need not wait for the limit, nor does it
    // check its length.
    const clock = new AbortController();
    vi.spyOn(AbortSignal, 'timeout').mockReturnValue(clock.signal);
    const call = new Api({ transport: silent }).post(path, {});
    // The listener of `silent` is already in place, as `post` reaches the transport synchronously.
    // Added after the abort, it would never be called.
    clock.abort();
    expect((await call).errCode).toBe('E_0001');
  },
);

test('headers name the account, and carry a device name in any language', async () => {
  const requests: Request[] = [];
  const transport = async (address: string, request: RequestInit) => {
    // A real `Request` refuses header values beyond Latin-1, so an unescaped device name would
    // throw here and leave the list empty.
    requests.push(new Request(address, request));
    return reply(200, SUCCESS);
  };
  GlobalConst.deviceInfo = { ...GlobalConst.deviceInfo, deviceName: '小明的手机 📱' };
  const api = new Api({ account: { userId: 'eve', token: 'hers' }, host: 'http://localhost/x/', transport });
  // `updateVersion` changes the client itself: the second call goes below "public/" too.
  await api.updateVersion('public/').post('any', { a: 1 });
  await api.post('any', {}, false);

  const [first, second] = requests;
  expect(first?.url).toBe('http://localhost/x/public/any');
  expect(await first?.json()).toEqual({ a: 1 });
  expect(first?.headers.get('userid')).toBe('eve');
  expect(first?.headers.get('Authorization')).toBe('Bearer hers');
  expect(JSON.parse(first?.headers.get('x-device-info') ?? '')).toEqual(GlobalConst.deviceInfo);
  expect(second?.headers.has('Authorization')).toBe(false);
});

test('no log line holds a credential', async () => {
  const secrets = { token: 's1', wxCode: 's2', code: 's3', secret: 's4', emailCode: 's5', smsCode: 's6' };
  const body = { ...SUCCESS, data: { token: 's7', user: { diaryPassword: 's8' }, name: 'seen' } };
  await new Api({ transport: async () => reply(200, body) }).post('any', secrets);
  // The rejected transport leads to the error log, which writes the parameters by another path
  // than the answered call above.
  await new Api({ transport: () => Promise.reject(new Error('offline')) }).post('any', secrets);
  const lines = JSON.stringify([vi.mocked(console.log).mock.calls, vi.mocked(console.error).mock.calls]);
  // Proves that the answer's body was logged at all; without it the next check would also pass on
  // an empty log.
  expect(lines).toContain('seen');
  expect(lines).not.toMatch(/s[1-8]"/);
});
