// Removes rules and date records that have no task. They are gone from this device only: nothing is uploaded.
import { RecurringTask } from '#core/schema/RecurringTask.ts';
import { RecurringTaskDateRecord } from '#core/schema/RecurringTaskDateRecord.ts';
import type { Database } from '#platform/objectdb/Database.ts';
import type { LiveRecord } from '#platform/objectdb/LiveRecord.ts';

export function cleanupOrphanData(database: Database): void {
  // A link that holds an id only waits for its task to arrive.
  const isOrphan = (record: LiveRecord) => database.linkId(record, 'task') === null;
  const orphans = [
    ...database.objects(RecurringTaskDateRecord).items.filter(isOrphan),
    ...database.objects(RecurringTask).items.filter(isOrphan),
  ];
  if (orphans.length > 0) database.write(() => database.delete(orphans));
}
