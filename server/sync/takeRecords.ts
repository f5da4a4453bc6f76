// Stores what a device has sent of one class. The same rule as on the devices decides between two versions.
import { DOC_STATUS, isDeleted } from '#core/schema/bookkeeping.ts';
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

/** A hard deletion beats everything, then the later change, and the sent version in a tie. */
function isWinning(sent: WireRecord, stored: WireRecord): boolean {
  if (stored.docStatus === DOC_STATUS.HARD_DELETE) return false;
  if (sent.docStatus === DOC_STATUS.HARD_DELETE) return true;
  if (!sent.updatedAt || !stored.updatedAt) return true;
  return sent.updatedAt >= stored.updatedAt;
}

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

  const take = (version: Properties): 'taken' | 'outdated' | 'failed' | 'lostAccess' => {
    const found = records.find(modelName, version._id as string);
    const isElsewhere = found !== null && !mayWrite(found.place);
    if (isElsewhere && !isInWayOfDay(records, modelName, found, version, account)) return 'lostAccess';
    const stored = isElsewhere ? null : found;
    const merged = mergeUpload(modelName, stored, version, account);
    if (!merged) return 'failed';
    if (isInDeletedSubList(merged)) merged.subCategoryId = null;
    // The answer got lost, and the device asks again.
    if (stored && isSame(merged, stored.record)) return 'taken';
    const place = records.placeOf(modelName, merged);
    if (stored && !isWinning(merged, stored.record)) {
      // In another place the winner might never reach the device: its account may leave that list first.
      if (scopeOf(place) !== scopeOf(stored.place)) return 'lostAccess';
      // The next download brings it.
      records.changes.renew(modelName, merged._id);
      return 'outdated';
    }
    if (!mayWrite(place)) return 'lostAccess';
    // Who loses sight of the record is sent its deletion, dated between the version that they have and this one.
    const isMovedInTie =
      stored && merged.updatedAt === stored.record.updatedAt && scopeOf(stored.place) !== scopeOf(place);
    if (isMovedInTie) merged.updatedAt = laterThan(merged.updatedAt, 0);
    // What had the id stays with its owner, under another one.
    if (isElsewhere) records.put(modelName, { ...found.record, _id: backend.newId() });
    records.put(modelName, merged);
    return 'taken';
  };

  for (const record of sent) {
    const version = parse(modelName, record);
    const fate = version ? take(version) : 'failed';
    const id = (record as Partial<WireRecord> | null)?._id;
    const named = typeof id === 'string' ? { id } : {};
    if (fate === 'failed') outcome.failedItems.push(named);
    if (fate === 'lostAccess') outcome.failedItems.push({ ...named, lostAccess: true });
    if (fate === 'outdated') outcome.needsRefresh = true;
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
