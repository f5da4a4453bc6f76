// How developers get into accounts. Both ways are closed unless the person who runs the server opens them.
import * as v from 'valibot';
import type { Identity } from '../accounts/Accounts.ts';
import { startSession } from '../accounts/TokenStore.ts';
import { endpoint } from '../endpoint.ts';
import { refuse, success } from '../reply.ts';
import { isSameSecret } from '../secrets.ts';

const HOUR = 60 * 60_000;

/** The app knows a test account by it. No mail can ever go there. */
const EMAIL_DOMAIN = 'test.kestova.invalid';

/** Wrong pass phrases. Anybody can be many visitors, and in many places. */
const GUESSES = { network: { calls: 10, per: HOUR }, everybody: { calls: 100, per: HOUR } };

/** A developers' account that opens by name. */
export const testAccount = endpoint({
  path: 'v3/auth/user/testAccount',
  access: 'account',
  limit: { calls: 20, per: 60_000 },
  body: v.object({ name: v.pipe(v.string(), v.trim()), secret: v.optional(v.string(), '') }),
  handle({ body: { name, secret }, caller, backend, now }) {
    const { accounts, limiter, world } = backend;
    if (world.testAccountSecret === null) return refuse('测试账号未开放');
    const [ofNetwork, ofEverybody] = [`guess ${caller.network}`, 'guess'];
    const isOver =
      limiter.isUsedUp(ofNetwork, GUESSES.network, now) ||
      limiter.isUsedUp(ofEverybody, GUESSES.everybody, now);
    if (isOver) return refuse('口令错误次数过多，请一小时后再试');
    if (!isSameSecret(secret, world.testAccountSecret)) {
      limiter.count(ofNetwork, GUESSES.network, now);
      limiter.count(ofEverybody, GUESSES.everybody, now);
      return refuse('口令错误');
    }
    if (!/^[\w.-]{1,40}$/.test(name)) return refuse('测试账号只能包含字母、数字和 . _ -');

    const identity: Identity = { kind: 'test', value: name.toLowerCase() };
    let account = accounts.find(identity);
    if (account === null) {
      account = accounts.create();
      accounts.bind(account, identity, { name, email: `${identity.value}@${EMAIL_DOMAIN}` });
    }
    return success({ ...startSession(backend, account, now, caller.token), name });
  },
});

const TWO_HOURS = 2 * HOUR;

/** Lets a developer look at an account for two hours, with a code from the person who runs the server. */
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
