// Whether a phone number or an e-mail address is still free for this account.
import type * as v from 'valibot';
import { type Contact, emailBody, phoneBody } from '../accounts/contact.ts';
import { endpoint } from '../endpoint.ts';
import { success } from '../reply.ts';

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
