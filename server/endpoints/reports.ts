// What the app reports of its own failures is kept for whoever runs the server.
import * as v from 'valibot';
import { type Call, endpoint } from '../endpoint.ts';
import { success } from '../reply.ts';

/** Of each table. Older ones make room. */
const MOST_REPORTS = 10_000;

function keepReports(
  { account, backend: { database }, now }: Call,
  table: 'crashEvents' | 'syncReports',
  reports: readonly string[],
): void {
  const add = database.prepare(`INSERT INTO ${table} (account, receivedAt, json) VALUES (?, ?, ?)`);
  for (const report of reports) add.run(account.id, now, report);
  database
    .prepare(`DELETE FROM ${table} WHERE number <= (SELECT max(number) FROM ${table}) - ?`)
    .run(MOST_REPORTS);
}

/** Characters. Longer ones are dropped. */
const LONGEST_EVENT = 20_000;

export const crashFallback = endpoint({
  path: 'v3/crash/fallback',
  access: 'account',
  // The app sends one batch every five seconds at most.
  limit: { calls: 30, per: 60_000 },
  largestBody: 500_000,
  isKept: true,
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

const report = (path: string, details: v.ObjectEntries) =>
  endpoint({
    path,
    access: 'account',
    limit: { calls: 60, per: 60_000 },
    largestBody: 50_000,
    isKept: true,
    body: v.object({ errorMsg: v.string(), deviceInfo: v.unknown(), ...details }),
    handle(call) {
      keepReports(call, 'syncReports', [JSON.stringify(call.body)]);
      return success();
    },
  });

export const reportSyncError = report('v3/sync/report/error', { reportInfo: v.unknown() });
export const reportMigrationError = report('v3/sync/report/migrationError', {
  errorStack: v.optional(v.string()),
  details: v.unknown(),
});
