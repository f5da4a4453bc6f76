// Brings the local records up to the present shape after a full sync. What it changes is uploaded at once.
import { SyncLogger } from '#core/diagnostics/Logger.ts';
import { RecurringTask } from '#core/schema/RecurringTask.ts';
import { RecurringTaskDateRecord } from '#core/schema/RecurringTaskDateRecord.ts';
import type { Database } from '#platform/objectdb/Database.ts';
import type { LiveRecord } from '#platform/objectdb/LiveRecord.ts';
import { RunStopped, type SyncRun, waitIn } from '#sync/run/SyncRun.ts';
import { migrateLegacyDarkThemePreference } from './migrateLegacyDarkThemePreference.ts';
import { type Supplement, supplements } from './supplements.ts';

/** Failed records named in one report. */
const MOST_ERRORS = 20;

type Counts = Record<string, number>;
type Finding = readonly [Supplement, readonly LiveRecord[]];

/** Only for a database that holds all of its records. Never rejects, except to end the run of an account that has left. */
export async function runFieldSupplement(run: SyncRun, upload: () => Promise<unknown>): Promise<void> {
  const { database, userId } = run;
  try {
    cleanupOrphanData(database);
  } catch (error) {
    report(run, error, { stage: 'cleanupOrphanData' });
  }
  const hasMovedTheme = migrateLegacyDarkThemePreference({ database, userId });
  const hasCompleted = completeRecords(run);
  if (!hasMovedTheme && !hasCompleted) return;
  try {
    await waitIn(run, upload());
  } catch (error) {
    if (error instanceof RunStopped) throw error;
    SyncLogger.error('【MIGRATION】迁移后上传失败:', error);
  }
}

/** Whether any record was changed. */
function completeRecords(run: SyncRun): boolean {
  const { database } = run;
  const migrationCounts: Counts = {};
  try {
    // All are found before the first one changes: a step makes no work for the next.
    const findings = supplements.map((supplement): Finding => [supplement, supplement.find(database)]);
    for (const [{ countAs }, records] of findings) if (countAs) migrationCounts[countAs] = records.length;
    if (findings.every(([, records]) => records.length === 0)) return false;

    const before = database.objects(RecurringTaskDateRecord).length;
    const { changed, errors } = database.write(() => completeAll(findings, database));
    migrationCounts.v1ToV2Records = database.objects(RecurringTaskDateRecord).length - before;
    if (errors.length > 0) {
      const message = `数据迁移部分失败（${errors.length} 条错误）`;
      report(run, message, { migrationCounts, errors: errors.slice(0, MOST_ERRORS) });
    }
    return changed;
  } catch (error) {
    report(run, error, { migrationCounts });
    return false;
  }
}

/** A record that fails leaves the others alone. */
function completeAll(findings: readonly Finding[], database: Database) {
  const errors: string[] = [];
  let changed = false;
  for (const [{ kind, complete }, records] of findings) {
    for (const record of records) {
      try {
        changed = complete(record, database) || changed;
      } catch (error) {
        const reason = error instanceof Error ? error.message : String(error);
        errors.push(`${kind}:${(record as LiveRecord & { _id: string })._id}:${reason}`);
      }
    }
  }
  return { changed, errors };
}

function report(run: SyncRun, error: unknown, details: object): void {
  SyncLogger.warn('【MIGRATION】数据迁移失败:', error, details);
  void run.reports.reportMigrationErrorToServer(run, error, details);
}

/** Removes rules and date records that have no task. They are gone from this device only: nothing is uploaded. */
function cleanupOrphanData(database: Database): void {
  // A link that holds an id only waits for its task to arrive.
  const isOrphan = (record: LiveRecord) => database.linkId(record, 'task') === null;
  const orphans = [
    ...database.objects(RecurringTaskDateRecord).items.filter(isOrphan),
    ...database.objects(RecurringTask).items.filter(isOrphan),
  ];
  if (orphans.length > 0) database.write(() => database.delete(orphans));
}
