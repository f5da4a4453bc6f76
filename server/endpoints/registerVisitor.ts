// Every new install begins with an account of its own. A device that has one from another server, or from this one before its
// data was lost, goes on with it.
import * as v from 'valibot';
import { isObjectId } from '#platform/objectdb/objectId.ts';
import { SESSION, startSession } from '../accounts/TokenStore.ts';
import type { Backend } from '../Backend.ts';
import { endpoint } from '../endpoint.ts';
import { MOST_LISTS } from '../lists/SharedLists.ts';
import { success, unauthorized } from '../reply.ts';

const id = v.custom<string>(isObjectId);

const knownAccount = v.object({
  userId: id,
  /** The device keeps it: where the other server comes back, it is good there too. */
  token: v.pipe(v.string(), v.regex(/^[\w-]{43}$/)),
  preferenceId: v.optional(id),
  userDataId: v.optional(id),
  listIds: v.pipe(v.array(id), v.maxLength(MOST_LISTS)),
});

/** Nothing proves whose the ids are. So they may not be in use here: there is nothing to get at with them. */
function takeIn(backend: Backend, known: v.InferOutput<typeof knownAccount>, expiresAt: number): boolean {
  const { accounts, lists, records, tokens } = backend;
  const { userId: account, token, listIds } = known;
  const preference = known.preferenceId ?? backend.newId();
  const userData = known.userDataId ?? backend.newId();
  const ids = [account, preference, userData, ...listIds];
  const areFree = new Set(ids).size === ids.length && !ids.some((each) => records.isInUse(each));
  if (!areFree || tokens.find(token)) return false;

  accounts.takeIn({ account, preference, userData });
  for (const list of listIds) lists.takeIn(account, list);
  tokens.accept(token, { account, expiresAt, viewing: false });
  return true;
}

export const registerVisitor = endpoint({
  path: 'v3/auth/user/registerVisitor',
  access: 'none',
  limit: { calls: 60, per: 60 * 60_000 },
  body: v.object({ known: v.optional(knownAccount) }),
  handle({ body: { known }, backend, now }) {
    if (!known) return success(startSession(backend, backend.accounts.create(), now));
    const { userId, token } = known;
    return takeIn(backend, known, now + SESSION) ? success({ userId, token }) : unauthorized();
  },
});
