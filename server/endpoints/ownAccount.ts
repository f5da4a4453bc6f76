// What somebody does with their own account: bind what they sign in with, and delete it.
import * as v from 'valibot';
import type { Identity } from '../accounts/Accounts.ts';
import {
  type Contact,
  type ContactWithCode,
  emailBody,
  emailWithCode,
  phoneBody,
  phoneWithCode,
  shownContact,
} from '../accounts/contact.ts';
import { startSession } from '../accounts/TokenStore.ts';
import { type Call, endpoint } from '../endpoint.ts';
import { NamedPictures } from '../objects/NamedPictures.ts';
import { refuse, success } from '../reply.ts';

/** Whether a phone number or an e-mail address is still free for the account. */
const mayBind = (path: string, body: v.GenericSchema<unknown, Contact>) =>
  endpoint({
    path,
    access: 'account',
    limit: { calls: 20, per: 60_000 },
    body,
    handle: ({ body: contact, account, backend: { accounts } }) =>
      success({ data: accounts.mayBind(account.id, contact) }),
  });

export const mayBindPhone = mayBind('v3/auth/verifyPhone', phoneBody);
export const mayBindEmail = mayBind('v3/auth/verifyEmail', emailBody);

/** With a token that says so, for the case that the server loses it. */
const bound = ({ account, backend, caller, now }: Call<unknown, 'owner'>) =>
  success(startSession(backend, account.id, now, caller.token));

/** With the code that the account has received there. */
const bindContact = (path: string, body: v.GenericSchema<unknown, ContactWithCode>, taken: string) =>
  endpoint({
    path,
    access: 'owner',
    limit: { calls: 20, per: 60_000 },
    body,
    handle(call) {
      const { contact, code } = call.body;
      const { account, backend, now } = call;
      const { accounts, codes } = backend;
      // Who did not get the answer tries again, with a code that is spent.
      if (accounts.find(contact) === account.id) return bound(call);
      if (!codes.use(account.id, contact.value, code, now)) return refuse('验证码错误或已过期');
      if (!accounts.mayBind(account.id, contact)) return refuse(taken);
      accounts.bind(account.id, contact, shownContact(contact));
      return bound(call);
    },
  });

export const bindPhone = bindContact('v3/auth/verifyPhone/bind', phoneWithCode, '手机号已被绑定!');
export const bindEmail = bindContact('v3/auth/verifyEmail/bind', emailWithCode, '该邮箱已被绑定!');

/** The WeChat user has just agreed to it in WeChat. */
export const bindWeChat = endpoint({
  path: 'v3/auth/verifyWechat/bind',
  access: 'owner',
  limit: { calls: 20, per: 60_000 },
  body: v.object({ wxCode: v.string() }),
  async handleWaiting(call) {
    const { body, account, backend } = call;
    const { accounts, world } = backend;
    const person = await world.exchangeWeChatCode(body.wxCode);
    if (!person) return refuse('微信绑定暂不可用');

    const identity: Identity = { kind: 'weChat', value: person.unionId };
    return backend.transaction(() => {
      if (!accounts.mayBind(account.id, identity)) return refuse('该微信已被绑定!');
      accounts.bind(account.id, identity, { wxUnionId: person.unionId, wxOpenId: person.openId });
      return bound(call);
    });
  },
});

/** With everything that belongs to it alone. All its devices are signed out. */
export const deleteAccount = endpoint({
  path: 'v3/auth/user/deleteFromPhone',
  access: 'owner',
  // The app names the account here. It must do so, lest a stray call delete one.
  body: v.object({ userid: v.string() }),
  *handleInSteps({ account, backend }) {
    yield* backend.lists.removeAccount(account.id);
    const named = new NamedPictures(backend, account.id);
    yield* named.read();
    // Others keep its photos in what they share, but see no more of the person.
    const kept = named.list().filter((key) => !key.startsWith('avatar/'));
    backend.accounts.remove(account.id);
    backend.objects.disown(account.id, kept);
    backend.tokens.revokeAll(account.id);
    return success();
  },
});
