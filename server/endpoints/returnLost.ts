// After a start of the server, which may go on from a backup: devices ask what it has lost of all that no upload brings, and return it.
import * as v from 'valibot';
import { endpoint } from '../endpoint.ts';
import { ownerOfKey } from '../objects/answerObjectRequest.ts';
import { success } from '../reply.ts';
import { readRecord } from '../sync/readRecord.ts';

const limit = { calls: 60, per: 60_000 };
/** Copies of pictures on one device, and weeks with a review. */
const MOST = 5000;

export const findLost = endpoint({
  path: 'v3/sync/findLost',
  access: 'account',
  limit,
  body: v.object({
    /** Keys in the object storage. Nobody hears of another's. */
    pictures: v.pipe(v.array(v.string()), v.maxLength(MOST)),
    /** How many each journal has had, by its id. */
    reviews: v.pipe(v.record(v.string(), v.number()), v.maxEntries(MOST)),
  }),
  *handleInSteps({ body, account, backend: { objects, reviews } }) {
    const lost = { pictures: [] as string[], reviews: [] as string[] };
    for (const key of body.pictures) {
      if (ownerOfKey(key) === account.id && !objects.knows(key)) lost.pictures.push(key);
      yield;
    }
    for (const [note, count] of Object.entries(body.reviews)) {
      if (reviews.hasLost(account.id, note, count)) lost.reviews.push(note);
      yield;
    }
    return success(lost);
  },
});

export const returnReviews = endpoint({
  path: 'v3/sync/returnReviews',
  access: 'account',
  limit,
  isKept: true,
  body: v.object({ reviews: v.pipe(v.array(v.unknown()), v.maxLength(100)) }),
  *handleInSteps({ body, account, backend }) {
    for (const sent of body.reviews) {
      const review = readRecord('Note', sent);
      if (typeof review !== 'string') backend.reviews.bringBack(account.id, review);
      yield;
    }
    return success();
  },
});
