import type { Prop } from '#platform/objectdb/schema.ts';
import type { ClassRecords } from './ClassRecords.ts';
import type { StoredRecord } from './StoredRecord.ts';

/** Links to removed records become empty for good, in the transaction that removed them. */
export function emptyLinksTo(removed: ReadonlySet<StoredRecord>, classes: Iterable<ClassRecords>): void {
  const idsByClass = new Map<string, Set<unknown>>();
  for (const { $records, $row } of removed) {
    const isBack = $records.byId.has($row._id as string);
    if (isBack) continue;
    const ids = idsByClass.get($records.name);
    if (ids) ids.add($row._id);
    else idsByClass.set($records.name, new Set([$row._id]));
  }
  if (idsByClass.size === 0) return;
  for (const records of classes) {
    for (const [name, prop] of records.shape.properties) {
      const ids = idsByClass.get(linkTarget(prop) ?? '');
      if (ids) emptyLinks(records, name, ids);
    }
  }
}

const linkTarget = ({ kind, target, of }: Prop): string | undefined =>
  of ? linkTarget(of) : kind === 'link' ? target : undefined;

function emptyLinks(records: ClassRecords, name: string, ids: ReadonlySet<unknown>): void {
  for (const record of records.byId.values()) {
    const held = record.$row[name];
    if (!Array.isArray(held)) {
      if (ids.has(held)) records.put(record, name, null);
    } else if (held.some((id) => ids.has(id))) {
      records.put(record, name, Object.freeze(held.filter((id) => !ids.has(id))));
    }
  }
}
