// Stores what a device has sent of one class. Versions are merged as on the devices.
import { mergeVersions } from '#core/records/mergeVersions.ts';
import { isDeleted } from '#core/schema/bookkeeping.ts';
import { UPLOAD_MODEL_LIST } from '#core/schema/schema.ts';
import type { Backend } from '../Backend.ts';
import { type Place, scopeOf } from '../storage/placeOf.ts';
import { laterThan, type WireRecord } from '../storage/RecordStore.ts';
import { isInWayOfDay } from './isInWayOfDay.ts';
import { mergeUpload } from './mergeUpload.ts';
import { type Properties, readRecord } from './readRecord.ts';

/** `lostAccess`: the device lets go of its version and reads the class anew. All others are tried again later. */
interface FailedItem {
  /** Missing when the record had none. */
  id?: string;
  lostAccess?: true;
}

interface Outcome {
  failedItems: FailedItem[];
  /** The server holds something newer than what was sent. */
  needsRefresh: boolean;
}

/** What the server makes is not among them: it passes over such records without a word. */
const UPLOADED = new Set<string>(UPLOAD_MODEL_LIST);

const isSame = (one: WireRecord, other: WireRecord) => JSON.stringify(one) === JSON.stringify(other);

export function takeRecords(
  backend: Backend,
  account: string,
  modelName: string,
  sent: readonly unknown[],
): Outcome {
  const outcome: Outcome = { failedItems: [], needsRefresh: false };
  if (!UPLOADED.has(modelName)) return outcome;

  const { records } = backend;
  const lists = new Set(records.listsOf(account));
  const mayWrite = ({ owner, list }: Place) => (list ? lists.has(list) : owner === account);

  /** The device that sent it had not heard of the deletion. */
  const isInDeletedSubList = ({ subCategoryId }: WireRecord): boolean =>
    Boolean(subCategoryId) &&
    isDeleted(records.get('TaskCategory', subCategoryId as string)?.docStatus as number | null | undefined);

  const take = (version: Properties): 'taken' | 'failed' | 'lostAccess' => {
    const found = records.find(modelName, version._id as string);
    const isElsewhere = found !== null && !mayWrite(found.place);
    if (isElsewhere && !isInWayOfDay(records, modelName, found, version, account)) return 'lostAccess';
    const stored = isElsewhere ? null : found;
    const { news, isAhead } = stored
      ? mergeVersions(modelName, version, stored.record)
      : { news: version, isAhead: false };
    const merged = mergeUpload(modelName, stored, news, account);
    if (!merged) return 'failed';
    if (isInDeletedSubList(merged)) merged.subCategoryId = null;
    const place = records.placeOf(modelName, merged);
    if (!mayWrite(place)) return 'lostAccess';
    // Unless the answer got lost, and the device asks again.
    const hasNews = !stored || !isSame(merged, stored.record);
    if (hasNews) {
      // Who loses sight of the record is sent its deletion, dated between the version that they have and this one.
      const isMovedInTie =
        stored && merged.updatedAt === stored.record.updatedAt && scopeOf(stored.place) !== scopeOf(place);
      if (isMovedInTie) merged.updatedAt = laterThan(merged.updatedAt, 0);
      // What had the id stays with its owner, under another one.
      if (isElsewhere) records.put(modelName, { ...found.record, _id: backend.newId() });
      records.put(modelName, merged);
    }
    if (!isAhead) return 'taken';
    // The next download brings it.
    if (!hasNews) records.changes.renew(modelName, merged._id);
    outcome.needsRefresh = true;
    // Not into another place, whose list the account may leave first: until the record is there, the device keeps asking.
    const placeThere = records.placeOf(modelName, { ...merged, ...version, createdBy: merged.createdBy });
    return scopeOf(placeThere) === scopeOf(place) ? 'taken' : 'failed';
  };

  for (const record of sent) {
    const version = parse(modelName, record);
    const fate = version ? take(version) : 'failed';
    const id = (record as Partial<WireRecord> | null)?._id;
    const named = typeof id === 'string' ? { id } : {};
    if (fate === 'failed') outcome.failedItems.push(named);
    if (fate === 'lostAccess') outcome.failedItems.push({ ...named, lostAccess: true });
  }
  return outcome;
}

/** null for a malformed record. */
function parse(modelName: string, record: unknown): Properties | null {
  try {
    const version = readRecord(modelName, record);
    return version._id ? version : null;
  } catch {
    return null;
  }
}
