// A browser signs in by a QR code that a phone confirms: the browser opens a session and claims it in the end, the
// phone asks who it is and confirms.
import * as v from 'valibot';
import { startSession } from '../accounts/TokenStore.ts';
import { endpoint } from '../endpoint.ts';
import { refuse, success } from '../reply.ts';
import { isSameSecret } from '../secrets.ts';

const limit = { calls: 120, per: 60_000 };
const session = v.object({ sessionId: v.string() });
const expired = () => refuse('二维码已失效，请刷新后重试');

/** Characters. No browser's name is longer, and each stays in memory as long as its code. */
const LONGEST_USER_AGENT = 1000;

export const openWebSignIn = endpoint({
  path: 'web/v1/auth/qrlogin/session',
  access: 'none',
  limit,
  body: v.object({}),
  handle({ caller, backend, now }) {
    const userAgent = caller.userAgent.length > LONGEST_USER_AGENT ? '' : caller.userAgent;
    const browser = { clientIp: caller.address, userAgent };
    const { sessionId, secret } = backend.webSignIns.open(browser, now);
    return success({ sessionId, secret });
  },
});

export const describeWebSignIn = endpoint({
  path: 'web/v1/auth/qrlogin/session-info',
  access: 'account',
  limit,
  body: session,
  handle({ body, backend, now }) {
    const waiting = backend.webSignIns.find(body.sessionId, now);
    if (!waiting || waiting.account) return expired();
    const { clientIp, userAgent, createdAt } = waiting;
    return success({ clientIp, userAgent, createdAt: new Date(createdAt).toISOString() });
  },
});

export const confirmWebSignIn = endpoint({
  path: 'web/v1/auth/qrlogin/confirm',
  access: 'owner',
  limit,
  body: session,
  handle({ body, account, backend, now }) {
    if (backend.accounts.isVisitor(account.id)) return refuse('请先登录');
    const waiting = backend.webSignIns.find(body.sessionId, now);
    if (!waiting || waiting.account) return expired();
    waiting.account = account.id;
    return success();
  },
});

export const claimWebSignIn = endpoint({
  path: 'web/v1/auth/qrlogin/claim',
  access: 'none',
  limit,
  body: v.object({ sessionId: v.string(), secret: v.string() }),
  handle({ body, backend, now }) {
    const waiting = backend.webSignIns.find(body.sessionId, now);
    if (!waiting || !isSameSecret(waiting.secret, body.secret)) return expired();
    if (!waiting.account) return success({ confirmed: false });
    backend.webSignIns.close(waiting);
    if (!backend.accounts.user(waiting.account)) return expired();
    return success({ confirmed: true, ...startSession(backend, waiting.account, now) });
  },
});
