// Signing in and out: with the token of an earlier one, with a code by phone or mail, or with WeChat.
import * as v from 'valibot';
import type { Identity } from '../accounts/Accounts.ts';
import { emailWithCode, phoneWithCode, shownContact } from '../accounts/contact.ts';
import { startSession, type TokenOwner } from '../accounts/TokenStore.ts';
import type { Backend } from '../Backend.ts';
import { type Call, endpoint } from '../endpoint.ts';
import { refuse, type Reply, success, unauthorized } from '../reply.ts';
import { type KnownAccount, knownAccount, takeIn, welcome } from './registerVisitor.ts';

/** Both take an expired token too. */
const byToken = {
  access: 'none',
  limit: { calls: 60, per: 60_000 },
  body: v.object({ token: v.string() }),
} as const;

/** Apps that don't know the code sign out, as for every other refused token. */
const ACCOUNT_DELETED: Reply = { status: 401, body: { statusCode: '410', message: '该账号已注销' } };

const sessions = v.pipe(v.array(v.pipe(v.string(), v.maxLength(43))), v.maxLength(20));

/** What a device knows that a restored backup may lack. A part that can't be read is left out: the token may be good without it. */
const memory = v.object({
  known: v.fallback(v.optional(knownAccount), undefined),
  /** Those that have ended there, by the names that `signOut` gave them. */
  ended: v.fallback(v.optional(sessions, []), []),
});

const secretIn =
  ({ accounts }: Backend, known?: KnownAccount) =>
  (account: string) =>
    accounts.secretOf(account) ?? known?.userDataId ?? accounts.secretFor(account);

/** A session that began after the backup was made that the server goes on with, and perhaps the account with it. */
function bringBack(
  backend: Backend,
  token: string,
  { known, ended }: v.InferOutput<typeof memory>,
): TokenOwner | null {
  const { accounts, records, starts, tokens } = backend;
  const said = tokens.recall(token, secretIn(backend, known));
  // Whoever has a copy of the database could write any token, but not change when the server has lost some.
  if (!said || !starts.mayHaveLost(said.issuedAt)) return null;
  const { account, session, bindings } = said;
  if (!accounts.user(account)) {
    // A list that somebody else has taken meanwhile comes back with the word on its members.
    const listIds = known?.listIds.filter((id) => !records.isInUse(id)) ?? [];
    if (known?.userId !== account || !takeIn(backend, { ...known, listIds })) return null;
  }
  accounts.bindAgain(account, bindings);
  for (const name of ended) tokens.endSession(name);
  const owner = { account, expiresAt: 0, viewing: false };
  tokens.accept(token, owner, session);
  return owner;
}

/** A new token for an old one: a visitor has nothing else to show. */
export const loginWithToken = endpoint({
  path: 'v3/auth/user/loginWithToken',
  ...byToken,
  body: v.object({ token: v.string(), userId: v.optional(v.string()), ...memory.entries }),
  handle({ body: { token, userId, ...memory }, backend, now }) {
    const owner = backend.tokens.find(token) ?? bringBack(backend, token, memory);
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
  handle({ body: { token }, backend }) {
    const { tokens } = backend;
    const session = (tokens.find(token) ?? tokens.recall(token, secretIn(backend)))?.session;
    if (session) tokens.endSession(session);
    return success({ session });
  },
});

/**
 * Opens the account that the identity belongs to. A new one makes the visitor who asks a formal user, unless it is only the server that
 * has lost the account: the device goes on with the one that it has then.
 */
function signIn(
  { account, caller, backend, now }: Call,
  identity: Identity,
  shown: Record<string, string>,
  onDevice?: KnownAccount,
): Reply {
  const { accounts } = backend;
  const known = accounts.find(identity);
  if (known) return success(startSession(backend, known, now, caller.token));

  const isOwnVisitor = !account.viewing && accounts.isVisitor(account.id);
  // The device has the user's name, which a new one would replace.
  const isBack = onDevice !== undefined && welcome(backend, onDevice, '');
  const id = isBack ? onDevice.userId : isOwnVisitor ? account.id : accounts.create();
  accounts.bind(id, identity, shown);
  return success(startSession(backend, id, now, caller.token));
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
