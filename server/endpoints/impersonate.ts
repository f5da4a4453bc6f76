// Lets a developer look at an account for two hours, with a code from the person who runs the server.
import * as v from 'valibot';
import { endpoint } from '../endpoint.ts';
import { refuse, success } from '../reply.ts';

const TWO_HOURS = 2 * 60 * 60_000;

export const impersonate = endpoint({
  path: 'v3/auth/user/impersonate',
  access: 'none',
  limit: { calls: 10, per: 60_000 },
  body: v.object({ code: v.string() }),
  handle({ body, backend: { accounts, tokens, viewCodes }, now }) {
    const account = viewCodes.redeem(body.code, now);
    const user = account && accounts.user(account);
    if (!user) return refuse('口令无效、已使用或已过期');
    const expiresAt = now + TWO_HOURS;
    return success({
      userId: user._id,
      token: tokens.issue({ account: user._id, expiresAt, viewing: true }),
      name: user.name,
      expiresAt: new Date(expiresAt).toISOString(),
    });
  },
});
