// The AI review of a week: having one written, reading it, and going back to the one before.
import * as v from 'valibot';
import { dateFromDateOnly, knownDay } from '#core/dates/day.ts';
import { WEEK_STARTS } from '#core/dates/week.ts';
import { isObjectId } from '#platform/objectdb/objectId.ts';
import { endpoint } from '../endpoint.ts';

/**
 * Three calls check what the device sends and pass it to `backend.reviews`, whose answer goes back
 * unchanged. The account comes from the session and the timezone from the caller, so the body can
 * name neither. Writing a review is waited for; reading and restoring answer at once, each for one
 * note.
 */
const noteBody = v.object({ noteId: v.custom<string>(isObjectId) });

/**
 * `knownDay` goes first, so that text which is no day never reaches `dateFromDateOnly`. Any
 * weekday in WEEK_STARTS will do, whichever the account uses: a Monday gives 1 and passes if 1 is
 * listed.
 */
const isFirstDayOfWeek = (day: string): boolean =>
  knownDay(day) !== null && WEEK_STARTS.some((weekday) => weekday === dateFromDateOnly(day).getDay());

export const generateReview = endpoint({
  path: 'v3/review/generate',
  access: 'account',
  limit: { calls: 30, per: 60 * 60_000 },
  largestBody: 1000,
  body: v.object({
    periodType: v.literal('week'),
    periodKey: v.pipe(v.string(), v.check(isFirstDayOfWeek)),
    lang: v.picklist(['zh', 'en']),
  }),
  handleWaiting: ({ body, account, caller, backend }) =>
    backend.reviews.generate({
      account: account.id,
      firstDay: body.periodKey,
      timezone: caller.timezone,
      language: body.lang,
    }),
});

export const readReview = endpoint({
  path: 'v3/review/read',
  access: 'account',
  largestBody: 1000,
  body: noteBody,
  handle: ({ body, account, backend }) => backend.reviews.markRead(account.id, body.noteId),
});

export const restoreReview = endpoint({
  path: 'v3/review/restore',
  access: 'account',
  largestBody: 1000,
  body: noteBody,
  handle: ({ body, account, backend }) => backend.reviews.restore(account.id, body.noteId),
});
