// The one way to the app's own server. A call never rejects: it resolves to what came of it.
import { ApiLogger, Logger, LogLevel, maskSecrets } from '#core/diagnostics/Logger.ts';
import { session, toast } from '#core/ports.ts';
import { HOST_RELEASE } from '#core/settings.ts';
import { API_PATHS } from './apiPaths.ts';
import {
  type Answer,
  type ApiResult,
  GUEST_REFUSED,
  noAnswer,
  parseAnswer,
  readAnswer,
  refused,
} from './ApiResult.ts';
import { requestHeaders } from './deviceDescriptions.ts';
import { signOutOnce } from './signOutOnce.ts';

const URL_VERSION = 'v3/';
export const URL_VERSION_PUBLIC = 'public/';

/** Milliseconds after which a call without an answer has failed: a connection can hang for good, and the user with it. */
const TIME_LIMIT = 60_000;
const TIME_LIMITS: Readonly<Record<string, number>> = {
  // Every call with a refused token waits for it.
  [API_PATHS.POST_AUTH_LOGIN_WITH_TOKEN]: 15_000,
  // The server gives the AI service three minutes.
  [API_PATHS.POST_REVIEW_GENERATE]: 200_000,
};

interface ApiAccount {
  userId: string;
  token: string;
}

interface ApiOptions {
  /** Whose calls these are; absent: whoever is signed in when a call starts. */
  account?: ApiAccount;
  /** Ends in "/". */
  host?: string;
  transport?: (address: string, request: RequestInit) => Promise<Response>;
}

/** With these a visitor begins to sign in. */
const SIGN_IN_PATHS: readonly string[] = [
  API_PATHS.POST_SEND_SMS_CODE,
  API_PATHS.POST_EMAIL_SEND_CODE,
  API_PATHS.POST_LOGIN_V2,
];

interface Call {
  address: string;
  isSigningIn: boolean;
  params: object;
  timeLimit: number;
}

export class Api {
  readonly #host: string;
  readonly #transport: NonNullable<ApiOptions['transport']>;
  #account: ApiAccount | undefined;
  #version = URL_VERSION;

  constructor({ account, host = HOST_RELEASE, transport = (...call) => fetch(...call) }: ApiOptions = {}) {
    this.#account = account;
    this.#host = host;
    this.#transport = transport;
  }

  /** Moves this client to another segment, such as `URL_VERSION_PUBLIC`. */
  updateVersion(segment: string): this {
    this.#version = segment;
    return this;
  }

  getBaseUrl(): string {
    return this.#host + this.#version;
  }

  /** Without `auth` the call keeps the account's token to itself. */
  async post(path: string, params: object = {}, auth = true): Promise<ApiResult> {
    const isSigningIn = SIGN_IN_PATHS.includes(path);
    const timeLimit = TIME_LIMITS[path] ?? TIME_LIMIT;
    const call: Call = { address: this.getBaseUrl() + path, isSigningIn, params, timeLimit };
    const isRenewal = path === API_PATHS.POST_AUTH_LOGIN_WITH_TOKEN;
    try {
      const account = this.#account ?? { userId: session.getUid(), token: session.getToken() };
      const answer = await this.#send(call, auth ? account : { ...account, token: '' });
      // A renewal that waited for a renewal would never end.
      if (answer.status !== 401 || !auth || isRenewal) return readAnswer(answer);
      return await this.#renewAndRepeat(call, account, answer);
    } catch (error) {
      ApiLogger.error('catch=>', call.address, maskSecrets(params), error);
      return noAnswer();
    }
  }

  async #send({ address, params, timeLimit }: Call, account: ApiAccount): Promise<Answer> {
    log('log->开始请求api:', address, params);
    const response = await this.#transport(address, {
      method: 'POST',
      headers: requestHeaders(account.userId, account.token),
      body: JSON.stringify(params),
      signal: AbortSignal.timeout(timeLimit),
    });
    const answer = await parseAnswer(response);
    log('log->response:', address, 'params:', params, answer.body);
    return answer;
  }

  /** The server refused the account's token. Only the account that sent the call may be renewed or signed out for it. */
  async #renewAndRepeat(call: Call, account: ApiAccount, refusal: Answer): Promise<ApiResult> {
    const isCurrent = () => session.getUid() === account.userId;
    let answer = refusal;
    if (!isCurrent()) return refused(answer);

    // Another call may have had the token renewed while this one was under way.
    const isOutdated = session.getToken() !== account.token;
    const renewal = isOutdated ? 'renewed' : await session.tryRenewAccessToken(call.isSigningIn);
    if (renewal === 'unreachable') return noAnswer();
    if (renewal === 'renewed' && isCurrent()) {
      const renewed = { userId: account.userId, token: session.getToken() };
      if (this.#account) this.#account = renewed;
      answer = await this.#send(call, renewed);
      if (answer.status !== 401) return readAnswer(answer);
    }

    if (!isCurrent()) return refused(answer);
    if (session.isCurrentUserGuest()) {
      toast.error({ text1: '网络异常，请稍后重试' });
      return { ...refused(answer), errCode: GUEST_REFUSED, errMsg: '游客凭证异常' };
    }
    void signOutOnce();
    return refused(answer);
  }
}

/** Bodies can be large: they are copied only for a log that somebody reads. */
function log(title: string, address: string, ...bodies: unknown[]): void {
  if (Logger.level >= LogLevel.LOG) ApiLogger.log(title, address, ...bodies.map(maskSecrets));
}
