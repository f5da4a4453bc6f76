import type { ClassRecords } from '#platform/objectdb/records/ClassRecords.ts';
import type { StoredRecord } from '#platform/objectdb/records/StoredRecord.ts';
import type { IndexPlan, KeyFilter } from './indexPlan.ts';

/** Beyond this part of a class, testing every record in order is cheaper than collecting and sorting some. */
const WORTHWHILE_PART = 1 / 8;

/** The records that can pass a query, in no order; null when indexes do not help. */
export function findCandidates(records: ClassRecords, plan: IndexPlan): ReadonlySet<StoredRecord> | null {
  if (!plan) return null;
  const candidates = new Set<StoredRecord>();
  for (const filters of plan) {
    const groups = fewestRecords(records, filters);
    if (!groups) return null;
    for (const group of groups) for (const record of group) candidates.add(record);
  }
  return candidates;
}

/** The groups of the index that leaves the fewest records. */
function fewestRecords(
  records: ClassRecords,
  filters: ReadonlyMap<string, KeyFilter>,
): ReadonlySet<StoredRecord>[] | null {
  let fewest: ReadonlySet<StoredRecord>[] | null = null;
  let least = records.byId.size * WORTHWHILE_PART;
  for (const [name, filter] of filters) {
    const groups = records.findByIndex(name, filter);
    const size = groups.reduce((sum, group) => sum + group.size, 0);
    if (size > least) continue;
    fewest = groups;
    least = size;
  }
  return fewest;
}
