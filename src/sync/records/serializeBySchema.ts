// From a stored record to its wire form. The schema decides, so a new property travels without a change here.
import { toJSONPure } from '#core/records/plainData.ts';
import { isReviewProperty } from '#core/schema/Note.ts';
import type { Database } from '#platform/objectdb/Database.ts';
import type { AnyModel } from '#platform/objectdb/schema.ts';
import type { SyncedRecord } from './SyncedRecord.ts';

/** A record as it travels: ids as 24 lower-case hexadecimal digits, links as the target's id, dates as ISO texts in UTC. */
export type WireRecord = Record<string, unknown>;

function isSent(modelName: string, property: string): boolean {
  if (property === 'syncInfo') return false;
  if (modelName === 'Note') return !isReviewProperty(property);
  return modelName !== 'TaskCategory' || (property !== 'items' && property !== 'subCategory');
}

/** Nobody clears them. One that is missing was left out by an earlier version of the app, and must not be cleared for everybody. */
const NEVER_CLEARED = new Set(['holdsFrom', 'weekStart']);

export function serializeBySchema(record: SyncedRecord, model: AnyModel, database: Database): WireRecord {
  const values = record as unknown as Record<string, unknown>;
  const sent = Object.entries(model.props)
    .filter(([name]) => isSent(model.modelName, name))
    // The id that the link holds: its target may not have arrived yet, and must not be erased for everybody.
    .map(
      ([name, { kind }]) => [name, kind === 'link' ? database.linkId(record, name) : values[name]] as const,
    )
    .filter(([name, value]) => value !== null || !NEVER_CLEARED.has(name));
  return toJSONPure(Object.fromEntries(sent)) as WireRecord;
}
