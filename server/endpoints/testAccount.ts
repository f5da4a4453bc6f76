// Developers' accounts that open by name. Closed unless the person who runs the server opens them.
import * as v from 'valibot';
import type { Identity } from '../accounts/Accounts.ts';
import { startSession } from '../accounts/startSession.ts';
import { endpoint } from '../endpoint.ts';
import { refuse, success } from '../reply.ts';
import { isSameSecret } from '../secrets.ts';

/** The app knows a test account by it. No mail can ever go there. */
const EMAIL_DOMAIN = 'test.kestova.invalid';

export const testAccount = endpoint({
  path: 'v3/auth/user/testAccount',
  access: 'account',
  limit: { calls: 20, per: 60_000 },
  body: v.object({ name: v.pipe(v.string(), v.trim()), secret: v.optional(v.string(), '') }),
  handle({ body: { name, secret }, backend, now }) {
    const { accounts, world } = backend;
    if (world.testAccountSecret === null) return refuse('测试账号未开放');
    if (!isSameSecret(secret, world.testAccountSecret)) return refuse('口令错误');
    if (!/^[\w.-]{1,40}$/.test(name)) return refuse('测试账号只能包含字母、数字和 . _ -');

    const identity: Identity = { kind: 'test', value: name.toLowerCase() };
    let account = accounts.find(identity);
    if (account === null) {
      account = accounts.create();
      accounts.bind(account, identity, { name, email: `${identity.value}@${EMAIL_DOMAIN}` });
    }
    return success({ ...startSession(backend, account, now), name });
  },
});
