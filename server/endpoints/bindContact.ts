// Binds a phone number or an e-mail address whose code this account has received.
import type * as v from 'valibot';
import { type ContactWithCode, emailWithCode, phoneWithCode, shownContact } from '../accounts/contact.ts';
import { endpoint } from '../endpoint.ts';
import { refuse, success } from '../reply.ts';

/**
 * Phone and e-mail share this handler; the body schema brings either request into the same shape
 * of contact and code.
 */
const bindContact = (path: string, body: v.GenericSchema<unknown, ContactWithCode>, taken: string) =>
  endpoint({
    path,
    access: 'owner',
    limit: { calls: 20, per: 60_000 },
    body,
    handle({ body: { contact, code }, account, backend: { accounts, codes }, now }) {
      // The code comes first, so only somebody with a right code for this contact learns that it
      // is taken.
      if (!codes.use(account.id, contact.value, code, now)) return refuse('验证码错误或已过期');
      if (!accounts.mayBind(account.id, contact)) return refuse(taken);
      // Nothing is awaited since mayBind, so no other call of this process can bind the contact in
      // between.
      accounts.bind(account.id, contact, shownContact(contact));
      return success();
    },
  });

export const bindPhone = bindContact('v3/auth/verifyPhone/bind', phoneWithCode, '手机号已被绑定!');
export const bindEmail = bindContact('v3/auth/verifyEmail/bind', emailWithCode, '该邮箱已被绑定!');
