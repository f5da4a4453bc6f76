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

/** The groups of the index that leaves the fewest records; a search through texts only when no index helps. */
function fewestRecords(
  records: ClassRecords,
  filters: ReadonlyMap<string, KeyFilter>,
): ReadonlySet<StoredRecord>[] | null {
  let fewest: ReadonlySet<StoredRecord>[] | null = null;
  const most = records.byId.size * WORTHWHILE_PART;
  let least = most;
  for (const [name, filter] of filters) {
    if (!records.isIndexed(name)) continue;
    const groups = records.findByIndex(name, filter);
    const size = groups.reduce((sum, group) => sum + group.size, 0);
    if (size > least) continue;
    fewest = groups;
    least = size;
  }
  if (fewest) return fewest;
  for (const [name, { part }] of filters) {
    const found = part && records.findByText(name, part, most);
    if (found) return [found];
  }
  return null;
}
