// Signing in and out: with the token of an earlier one, with a code by phone or mail, or with WeChat.
import * as v from 'valibot';
import type { Identity } from '../accounts/Accounts.ts';
import { emailWithCode, phoneWithCode, shownContact } from '../accounts/contact.ts';
import { startSession } from '../accounts/TokenStore.ts';
import { type Call, endpoint } from '../endpoint.ts';
import { refuse, type Reply, success, unauthorized } from '../reply.ts';
import { type KnownAccount, knownAccount, welcome } from './registerVisitor.ts';

/** Both take an expired token too. */
const byToken = {
  access: 'none',
  limit: { calls: 60, per: 60_000 },
  body: v.object({ token: v.string() }),
} as const;

/** Apps that don't know the code sign out, as for every other refused token. */
const ACCOUNT_DELETED: Reply = { status: 401, body: { statusCode: '410', message: '该账号已注销' } };

/** A new token for an old one: a visitor has nothing else to show. */
export const loginWithToken = endpoint({
  path: 'v3/auth/user/loginWithToken',
  ...byToken,
  body: v.object({ token: v.string(), userId: v.optional(v.string()) }),
  handle({ body: { token, userId }, backend, now }) {
    const owner = backend.tokens.find(token);
    const wasDeleted = !owner && userId && backend.accounts.isGone(userId);
    if (wasDeleted) return ACCOUNT_DELETED;
    if (!owner || owner.viewing) return unauthorized();
    return success(startSession(backend, owner.account, now, token));
  },
});

/** What a device has forgotten opens nothing any more, wherever a copy of it may lie. */
export const signOut = endpoint({
  path: 'v3/auth/user/signOut',
  ...byToken,
  handle({ body, backend }) {
    backend.tokens.endSession(body.token);
    return success();
  },
});

/**
 * Opens the account that the identity belongs to. A new one makes the visitor who asks a formal user, unless it is only the server that
 * has lost the account: the device goes on with the one that it has then.
 */
function signIn(
  { account, backend, now }: Call,
  identity: Identity,
  shown: Record<string, string>,
  onDevice?: KnownAccount,
): Reply {
  const { accounts } = backend;
  const known = accounts.find(identity);
  if (known) return success(startSession(backend, known, now));

  const isOwnVisitor = !account.viewing && accounts.isVisitor(account.id);
  // The device has the user's name, which a new one would replace.
  const isBack = onDevice !== undefined && welcome(backend, onDevice, '');
  const id = isBack ? onDevice.userId : isOwnVisitor ? account.id : accounts.create();
  accounts.bind(id, identity, shown);
  return success(startSession(backend, id, now));
}

export const loginV2 = endpoint({
  path: 'v3/auth/user/loginV2',
  access: 'account',
  limit: { calls: 20, per: 60_000 },
  body: v.intersect([
    v.union([phoneWithCode, emailWithCode, v.object({ wxCode: v.string() })]),
    v.object({ known: v.optional(knownAccount) }),
  ]),
  async handleWaiting(call) {
    const { body, account, backend, now } = call;
    if ('wxCode' in body) {
      const person = await backend.world.exchangeWeChatCode(body.wxCode);
      if (!person) return refuse('微信登录暂不可用');
      const shown = { wxUnionId: person.unionId, wxOpenId: person.openId };
      return backend.transaction(() => signIn(call, { kind: 'weChat', value: person.unionId }, shown));
    }
    const { contact, code } = body;
    if (!backend.codes.use(account.id, contact.value, code, now)) return refuse('验证码错误或已过期');
    return backend.transaction(() => signIn(call, contact, shownContact(contact), body.known));
  },
});
