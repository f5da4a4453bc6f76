// Verification codes, sent to a phone number or an e-mail address.
import * as v from 'valibot';
import {
  type Contact,
  type ContactWithCode,
  email,
  emailBody,
  phoneBody,
  phoneWithCode,
} from '../accounts/contact.ts';
import { type Call, endpoint } from '../endpoint.ts';
import { success } from '../reply.ts';

const HOUR = 60 * 60_000;

/**
 * Codes to one phone number or e-mail address within a day. Nobody's phone is to be flooded, but whoever asks for a stranger's
 * number uses up only their own share, also with one new account after another.
 */
const DAILY = { account: 10, network: 20, everybody: 60 };

/** Who asks where the owner has used the app doesn't wait behind those who ask elsewhere: they may be strangers who want just that. */
function queueOf({ body, backend: { accounts, networks }, caller: { network } }: Call<Contact>): string {
  const owner = accounts.find(body);
  return owner !== null && networks.has(owner, network) ? `${body.value} ${network}` : body.value;
}

function isWithinShares(queue: string, { body: to, account, backend, caller, now }: Call<Contact>): boolean {
  const shares = [
    { key: `${to.value} ${account.id}`, calls: DAILY.account },
    { key: `${to.value} ${caller.network}`, calls: DAILY.network },
    { key: `${queue} everybody`, calls: DAILY.everybody },
  ];
  // What one share refuses takes nothing from those after it.
  return shares.every(({ key, calls }) =>
    backend.limiter.allows(`code ${key}`, { calls, per: 24 * HOUR }, now),
  );
}

const refuseToSend = (msg: string) => success({ success: false, msg });

const sendCodeTo = (path: string, body: v.GenericSchema<unknown, Contact>) =>
  endpoint({
    path,
    access: 'account',
    limit: { calls: 20, per: HOUR },
    body,
    async handleWaiting(call) {
      const { account, backend, now } = call;
      const { codes, world } = backend;
      const to = call.body.value;
      const queue = queueOf(call);
      if (codes.mustWait(queue, now)) return refuseToSend('发送太频繁，请一分钟后再试');
      if (!isWithinShares(queue, call)) return refuseToSend('今天发送次数过多，请明天再试');
      const code = codes.issue(account.id, to, now, queue);
      try {
        await world.sendCode({ to, code });
        return success({ success: true, msg: '' });
      } catch (error) {
        codes.withdraw(account.id, to, queue);
        world.log({ event: 'codeNotSent', reason: error instanceof Error ? error.name : 'unknown' });
        return refuseToSend('验证码发送失败，请稍后重试');
      }
    },
  });

export const sendSmsCode = sendCodeTo('v3/auth/smsCode/sendCodeV1', phoneBody);
export const sendEmailCode = sendCodeTo('v3/auth/emailCode/sendCode', emailBody);

/** A right code is not spent, for example before a new diary password is set. */
const verifyCode = (path: string, body: v.GenericSchema<unknown, ContactWithCode>) =>
  endpoint({
    path,
    access: 'account',
    limit: { calls: 20, per: 60_000 },
    body,
    handle({ body: { contact, code }, account, backend, now }) {
      const isRight = backend.codes.isRight(account.id, contact.value, code, now);
      return success({ success: isRight, msg: isRight ? '' : '验证码错误或已过期' });
    },
  });

export const verifySmsCode = verifyCode('v3/auth/smsCode/verifyCodeV1', phoneWithCode);
export const verifyEmailCode = verifyCode(
  'v3/auth/emailCode/verifyCode',
  v.pipe(
    v.object({ email, code: v.string() }),
    v.transform((body): ContactWithCode => ({ contact: body.email, code: body.code })),
  ),
);
