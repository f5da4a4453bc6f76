// Binds the WeChat user who has just agreed to it in WeChat.
import * as v from 'valibot';
import type { Identity } from '../accounts/Accounts.ts';
import { endpoint } from '../endpoint.ts';
import { refuse, success } from '../reply.ts';

export const bindWeChat = endpoint({
  path: 'v3/auth/verifyWechat/bind',
  access: 'owner',
  limit: { calls: 20, per: 60_000 },
  body: v.object({ wxCode: v.string() }),
  async handleWaiting({ body, account, backend }) {
    const { accounts, world } = backend;
    // The wait for WeChat comes before the transaction, whose callback runs without a pause.
    const person = await world.exchangeWeChatCode(body.wxCode);
    if (!person) return refuse('微信绑定暂不可用');

    const identity: Identity = { kind: 'weChat', value: person.unionId };
    // Whether the identity is free is asked only after the wait, because another call may have
    // bound it meanwhile. Check and bind share one transaction, so both see the same state.
    return backend.transaction(() => {
      if (!accounts.mayBind(account.id, identity)) return refuse('该微信已被绑定!');
      accounts.bind(account.id, identity, { wxUnionId: person.unionId, wxOpenId: person.openId });
      return success();
    });
  },
});
