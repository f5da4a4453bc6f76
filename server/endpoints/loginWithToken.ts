// A new token for an old one. It may have expired: a visitor has nothing else to show.
import * as v from 'valibot';
import { startSession } from '../accounts/startSession.ts';
import { endpoint } from '../endpoint.ts';
import { success, unauthorized } from '../reply.ts';

export const loginWithToken = endpoint({
  path: 'v3/auth/user/loginWithToken',
  access: 'none',
  limit: { calls: 60, per: 60_000 },
  body: v.object({ token: v.string() }),
  handle({ body, backend, now }) {
    const owner = backend.tokens.find(body.token);
    return owner && !owner.viewing ? success(startSession(backend, owner.account, now)) : unauthorized();
  },
});
