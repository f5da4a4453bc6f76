// Takes the crashes and errors that the app's own queue reports.
import * as v from 'valibot';
import { endpoint } from '../endpoint.ts';
import { success } from '../reply.ts';

/** Older ones make room. */
const MOST_EVENTS = 10_000;
const LONGEST_EVENT = 20_000;

export const crashFallback = endpoint({
  path: 'v3/crash/fallback',
  access: 'account',
  // The app sends one batch every five seconds at most.
  limit: { calls: 30, per: 60_000 },
  largestBody: 500_000,
  // Loose on purpose: the app sends a refused batch again and again, and nothing behind it gets through.
  body: v.object({
    events: v.pipe(v.array(v.unknown()), v.maxLength(50)),
    source: v.literal('app-fallback'),
  }),
  handle({ body, account, backend: { database }, now }) {
    const add = database.prepare('INSERT INTO crashEvents (account, receivedAt, json) VALUES (?, ?, ?)');
    for (const event of body.events) {
      const json = JSON.stringify(event);
      if (json.length <= LONGEST_EVENT) add.run(account.id, now, json);
    }
    database
      .prepare('DELETE FROM crashEvents WHERE number <= (SELECT max(number) FROM crashEvents) - ?')
      .run(MOST_EVENTS);
    return success();
  },
});
