// Keeps what the app reports of failed syncs and migrations, for whoever runs the server.
import * as v from 'valibot';
import { endpoint } from '../endpoint.ts';
import { keepReports } from '../keepReports.ts';
import { success } from '../reply.ts';

/**
 * Both calls share one body, to which each adds its own details, and differ in nothing else but
 * the path. The checked body is kept whole as one JSON string in `syncReports`; fields that the
 * schema doesn't name are dropped before that.
 */
const report = (path: string, details: v.ObjectEntries) =>
  endpoint({
    path,
    access: 'account',
    limit: { calls: 60, per: 60_000 },
    largestBody: 50_000,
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
