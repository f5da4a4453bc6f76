// Keeps what the app reports of failed syncs and migrations, for whoever runs the server.
import * as v from 'valibot';
import { endpoint } from '../endpoint.ts';
import { success } from '../reply.ts';

/** Older ones make room. */
const MOST_REPORTS = 10_000;

const report = (path: string, details: v.ObjectEntries) =>
  endpoint({
    path,
    access: 'account',
    limit: { calls: 60, per: 60_000 },
    largestBody: 50_000,
    body: v.object({ errorMsg: v.string(), deviceInfo: v.unknown(), ...details }),
    handle({ body, account, backend: { database }, now }) {
      database
        .prepare('INSERT INTO syncReports (account, receivedAt, json) VALUES (?, ?, ?)')
        .run(account.id, now, JSON.stringify(body));
      database
        .prepare('DELETE FROM syncReports WHERE number <= (SELECT max(number) FROM syncReports) - ?')
        .run(MOST_REPORTS);
      return success();
    },
  });

export const reportSyncError = report('v3/sync/report/error', { reportInfo: v.unknown() });
export const reportMigrationError = report('v3/sync/report/migrationError', {
  errorStack: v.optional(v.string()),
  details: v.unknown(),
});
