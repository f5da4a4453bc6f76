// Every new install begins with an account of its own. A device that has one from another server, or from this one before it lost
// its data or the device its token, goes on with it.
import * as v from 'valibot';
import { isObjectId } from '#platform/objectdb/objectId.ts';
import { SESSION, startSession } from '../accounts/TokenStore.ts';
import type { Backend } from '../Backend.ts';
import { endpoint } from '../endpoint.ts';
import { hasRoom } from '../limits/readBody.ts';
import { MOST_LISTS } from '../lists/SharedLists.ts';
import { failure, success, unauthorized } from '../reply.ts';

const id = v.custom<string>(isObjectId);

export const knownAccount = v.object({
  userId: id,
  preferenceId: v.optional(id),
  userDataId: v.optional(id),
  listIds: v.pipe(v.array(id), v.maxLength(MOST_LISTS)),
});

export type KnownAccount = v.InferOutput<typeof knownAccount>;

/** The device keeps its token: where the other server comes back, it is good there too. */
const token = v.pipe(v.string(), v.regex(/^[\w-]{43,4000}$/));

/**
 * A phone can lose the token of a visitor, who has no other way back. The ids of a visitor's settings are as hard to guess, and
 * known only to who has the data.
 */
function hasLostToken({ accounts, records }: Backend, known: KnownAccount): boolean {
  const isOwn = (model: string, id?: string) =>
    id !== undefined && records.list(known.userId, model)[0]?._id === id;
  return (
    accounts.isVisitor(known.userId) &&
    isOwn('Preference', known.preferenceId) &&
    isOwn('userData', known.userDataId)
  );
}

/** The ids may not be in use here: there is nothing to get at with them. */
export function takeIn(backend: Backend, known: KnownAccount, name?: string): boolean {
  const { accounts, lists, records } = backend;
  const { userId: account, listIds } = known;
  const preference = known.preferenceId ?? backend.newId();
  const userData = known.userDataId ?? accounts.secretFor(account);
  const ids = [account, preference, userData, ...listIds];
  const areFree = new Set(ids).size === ids.length && !ids.some((each) => records.isInUse(each));
  if (!areFree) return false;

  accounts.takeIn({ account, preference, userData }, name);
  for (const list of listIds) lists.takeIn(account, list);
  return true;
}

/** Nothing proves whose an account of another server is. One that was lost here goes to nobody but its own devices. */
const mayBeItsOwn = ({ accounts }: Backend, { userId, userDataId }: KnownAccount): boolean =>
  !accounts.isOwnId(userId) || userDataId === accounts.secretFor(userId);

/** Whether the device may go on with the account, which is a visitor's then. It has the name unless the device brings another one. */
export const welcome = (backend: Backend, known: KnownAccount, name?: string): boolean =>
  hasLostToken(backend, known) || (mayBeItsOwn(backend, known) && takeIn(backend, known, name));

export const registerVisitor = endpoint({
  path: 'v3/auth/user/registerVisitor',
  access: 'none',
  limit: { calls: 60, per: 60 * 60_000 },
  body: v.object({ known: v.optional(v.object({ ...knownAccount.entries, token })) }),
  handle({ body: { known }, caller, backend, now }) {
    if (!known) return success(startSession(backend, backend.accounts.create(), now));
    const { userId, token } = known;
    // An account that isn't here yet comes with all its lists.
    const isThere = backend.accounts.user(userId) !== null;
    if (!isThere && !hasRoom(backend, { account: null, network: caller.network })) {
      return failure(503, '服务器繁忙，请稍后再试');
    }
    const isWelcome = !backend.tokens.find(token) && welcome(backend, known);
    if (!isWelcome) return unauthorized();
    backend.tokens.accept(token, { account: userId, expiresAt: now + SESSION, viewing: false });
    return success({ userId, token });
  },
});
