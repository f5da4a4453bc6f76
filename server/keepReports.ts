// Keeps what the app reports of its own failures, for whoever runs the server.
import type { Call } from './endpoint.ts';

/** Of each table. Older ones make room. */
const MOST_REPORTS = 10_000;

export function keepReports(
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
