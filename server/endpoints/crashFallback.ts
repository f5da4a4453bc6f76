// Takes the crashes and errors that the app's own queue reports.
import * as v from 'valibot';
import { endpoint } from '../endpoint.ts';
import { keepReports } from '../keepReports.ts';
import { success } from '../reply.ts';

/** Characters. Longer ones are dropped. */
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
  handle(call) {
    const events = call.body.events.map((event) => JSON.stringify(event));
    const shortEvents = events.filter(({ length }) => length <= LONGEST_EVENT);
    keepReports(call, 'crashEvents', shortEvents);
    return success();
  },
});
