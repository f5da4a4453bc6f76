// Checks a code without spending it, for example before a new diary password is set.
import * as v from 'valibot';
import { type ContactWithCode, email, phoneWithCode } from '../accounts/contact.ts';
import { endpoint } from '../endpoint.ts';
import { success } from '../reply.ts';

/**
 * Both kinds of contact share this handler, so each schema must end in the shape `{ contact, code
 * }`.
 */
const verifyCode = (path: string, body: v.GenericSchema<unknown, ContactWithCode>) =>
  endpoint({
    path,
    access: 'account',
    limit: { calls: 20, per: 60_000 },
    body,
    handle({ body: { contact, code }, account, backend, now }) {
      const isRight = backend.codes.isRight(account.id, contact.value, code, now);
      // A wrong code is no refusal: the call succeeds, and the inner `success` and `msg` carry the
      // result.
      return success({ success: isRight, msg: isRight ? '' : '验证码错误或已过期' });
    },
  });

export const verifySmsCode = verifyCode('v3/auth/smsCode/verifyCodeV1', phoneWithCode);
/**
 * The app sends the address as `email`; the transform moves it to `contact`, where the handler
 * looks.
 */
export const verifyEmailCode = verifyCode(
  'v3/auth/emailCode/verifyCode',
  v.pipe(
    v.object({ email, code: v.string() }),
    v.transform((body): ContactWithCode => ({ contact: body.email, code: body.code })),
  ),
);
