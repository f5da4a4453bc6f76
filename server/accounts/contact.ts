// Phone numbers and e-mail addresses as calls name them, alone or with the code that was sent there.
import * as v from 'valibot';

export interface Contact {
  kind: 'phone' | 'email';
  value: string;
}

export interface ContactWithCode {
  contact: Contact;
  code: string;
}

const MOBILE_NUMBER = /^1[3-9]\d{9}$/;
/** One "@" with something before it, and behind it a dot between other characters. */
const ADDRESS = /^[^\s@]+@[^\s@.][^\s@]*\.[^\s@]*[^\s@.]$/;
const LONGEST_ADDRESS = 50;
/** Codes are shown on a console, where control characters would forge what else stands there. */
const PRINTABLE = /^\P{C}*$/u;

const phoneNumber = v.pipe(
  v.string(),
  v.regex(MOBILE_NUMBER),
  v.transform((value): Contact => ({ kind: 'phone', value })),
);
export const email = v.pipe(
  v.string(),
  v.maxLength(LONGEST_ADDRESS),
  v.regex(ADDRESS),
  v.regex(PRINTABLE),
  v.toLowerCase(),
  v.transform((value): Contact => ({ kind: 'email', value })),
);

// The bodies of calls.
export const phoneBody = v.pipe(
  v.object({ phoneNumber }),
  v.transform((body) => body.phoneNumber),
);
export const emailBody = v.pipe(
  v.object({ email }),
  v.transform((body) => body.email),
);
export const phoneWithCode = v.pipe(
  v.object({ phoneNumber, smsCode: v.string() }),
  v.transform((body): ContactWithCode => ({ contact: body.phoneNumber, code: body.smsCode })),
);
export const emailWithCode = v.pipe(
  v.object({ email, emailCode: v.string() }),
  v.transform((body): ContactWithCode => ({ contact: body.email, code: body.emailCode })),
);

/** How the account's own `User` record shows it. */
export const shownContact = ({ kind, value }: Contact): Record<string, string> => ({ [kind]: value });
