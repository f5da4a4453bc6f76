// Sends a verification code to a phone number or an e-mail address.
import type * as v from 'valibot';
import { type Contact, emailBody, phoneBody } from '../accounts/contact.ts';
import { endpoint } from '../endpoint.ts';
import { success } from '../reply.ts';

/**
 * A code passes two checks, is issued and then sent; when the sending fails, it is withdrawn
 * again. Phone and mail differ only in path and body.
 */
const HOUR = 60 * 60_000;
/** Nobody's phone is to be flooded, and nobody gets many guesses at the same number. */
const DAILY = { calls: 10, per: 24 * HOUR };

/**
 * The refusal travels inside a successful reply, so the caller must look at the inner `success`.
 */
const refuseToSend = (msg: string) => success({ success: false, msg });

const sendCodeTo = (path: string, body: v.GenericSchema<unknown, Contact>) =>
  endpoint({
    path,
    access: 'account',
    limit: { calls: 20, per: HOUR },
    body,
    async handleWaiting({ body: { value: to }, account, backend, now }) {
      const { codes, limiter, world } = backend;
      if (codes.mustWait(to, now)) return refuseToSend('发送太频繁，请一分钟后再试');
      // Counted by address, not by account: ten calls a day for one number, whoever asks. A call
      // that must still wait never gets this far.
      if (!limiter.allows(`code ${to}`, DAILY, now)) return refuseToSend('今天发送次数过多，请明天再试');
      const code = codes.issue(account.id, to, now);
      try {
        await world.sendCode({ to, code });
        return success({ success: true, msg: '' });
      } catch (error) {
        codes.withdraw(account.id, to);
        // Only the name of the error is logged, not its message or the address.
        world.log({ event: 'codeNotSent', reason: error instanceof Error ? error.name : 'unknown' });
        return refuseToSend('验证码发送失败，请稍后重试');
      }
    },
  });

export const sendSmsCode = sendCodeTo('v3/auth/smsCode/sendCodeV1', phoneBody);
export const sendEmailCode = sendCodeTo('v3/auth/emailCode/sendCode', emailBody);
