// What becomes of a record when a device sends its version: the server's record with the changes that a device may make.
import type { MadeFrom } from '#core/schema/bookkeeping.ts';
import { isReviewProperty } from '#core/schema/Note.ts';
import { deepEqual } from '#platform/objectdb/deepEqual.ts';
import { newRecord } from '../storage/newRecord.ts';
import { isSubList } from '../storage/placeOf.ts';
import type { StoredRecord, WireRecord } from '../storage/RecordStore.ts';
import { findClass, isMergeable, type Properties, type Refusal } from './readRecord.ts';

/** Lists are made and deleted by calls of their own, and sub-lists stay where they are. */
const FIXED_IN_LISTS = new Set(['type', 'mainListId', 'docStatus', 'softDeletedAt']);

function mayDeviceWrite(modelName: string, [property, value]: [string, unknown], isNew: boolean): boolean {
  if (property === 'createdBy' || property === 'serverUpdatedAt') return false;
  if (property === 'updatedAt' || property === 'changeTimes') return true;
  switch (modelName) {
    case 'User':
      return ['name', 'profilePicUrl', 'theme'].includes(property);
    case 'ListNotification':
      // One that the server has lost may come back into the user's own inbox.
      return isNew || property === 'hasRead';
    case 'Note':
      // Unread comes with a new review, of which the device may not know yet.
      return property === 'aiHasRead' ? value === true : !isReviewProperty(property);
    // Whether the service has answered is for the service to say.
    case 'Suggestion':
      return property !== 'toClient';
    case 'TaskCategory':
      return isNew || !FIXED_IN_LISTS.has(property);
    default:
      return true;
  }
}

/** A record belongs to whoever made it; one that leaves all lists belongs to whoever takes it out. */
function creatorOf(stored: WireRecord | null, sent: Properties, sender: string): unknown {
  if (!stored) return sender;
  const leavesLists = Boolean(stored.categoryId) && sent.categoryId !== undefined && !sent.categoryId;
  return leavesLists ? sender : stored.createdBy;
}

/** Of a new record, what only the server writes and no record may lack. */
const SERVERS_OWN: Record<string, object> = { Suggestion: { toClient: false } };

/** A device that has heard of none of them goes back to the one that it began with. */
const MOST_VERSIONS = 10;

/** Without the words: what was deleted must not stay here. */
const latestOf = (madeFrom: MadeFrom = {}): MadeFrom =>
  Object.fromEntries(
    Object.keys(madeFrom)
      // They begin with the time.
      .toSorted()
      .slice(-MOST_VERSIONS)
      .map((time) => [time, null]),
  );

/** Earlier versions of the app change the second without the first, which they don't know and which then holds no more. */
const BELONGS_TO = [
  ['holdsFrom', 'startDate'],
  ['weekStart', 'repeatInfo'],
] as const;

/**
 * The record as it will be stored, or why it won't be. "failed": only the server makes such records; one that it has lost may come
 * back.
 */
export function mergeUpload(
  modelName: string,
  stored: StoredRecord | null,
  sent: Properties,
  sender: string,
): WireRecord | Refusal | 'failed' {
  const { props } = findClass(modelName)!;
  const isNew = stored === null;
  if (isNew && modelName === 'TaskCategory' && !isSubList(sent as WireRecord)) return 'failed';

  const accepted = Object.entries(sent).filter((entry) => mayDeviceWrite(modelName, entry, isNew));
  const base = stored?.record ?? newRecord({ props }, { _id: sent._id as string, ...SERVERS_OWN[modelName] });
  const merged: WireRecord = { ...base, ...Object.fromEntries(accepted) };
  for (const [name, changed] of BELONGS_TO)
    if (sent[changed] && !(name in sent) && !deepEqual(sent[changed], base[changed])) merged[name] = null;
  merged.madeFrom = latestOf(merged.madeFrom as MadeFrom | undefined);
  if ('createdBy' in props) merged.createdBy = creatorOf(stored?.record ?? null, sent, sender);
  const isWhole = Object.entries(props).every(
    ([name, { optional }]) => optional || (merged[name] !== null && merged[name] !== undefined),
  );
  if (!isWhole) return 'unreadable';
  return isMergeable(merged) ? merged : 'tooLong';
}
