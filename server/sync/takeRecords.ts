// Stores what a device has sent of one class. Versions are merged as on the devices.
import { FIRST_EDIT } from '#core/records/hashedId.ts';
import { changeTimesAfter, mergeVersions } from '#core/records/mergeVersions.ts';
import { deepEqual } from '#platform/objectdb/deepEqual.ts';
import { DOC_STATUS, isDeleted } from '#core/schema/bookkeeping.ts';
import { UPLOAD_MODEL_LIST } from '#core/schema/schema.ts';
import type { Backend } from '../Backend.ts';
import { type Place, scopeOf } from '../storage/placeOf.ts';
import { laterThan, type StoredRecord, type WireRecord } from '../storage/RecordStore.ts';
import { isInWayOfDay } from './isInWayOfDay.ts';
import { INBOX, isInLists, keepOwn, WORDS } from './keepOwn.ts';
import { mergeUpload } from './mergeUpload.ts';
import { type Properties, readRecord, type Refusal, whyRefused } from './readRecord.ts';

/**
 * `lostAccess`: the device lets go of its version and reads the class anew. `refused`: its user has to change the record. All others are
 * tried again later.
 */
interface FailedItem {
  /** Missing when the record had none. */
  id?: string;
  lostAccess?: true;
  refused?: Refusal;
}

export interface Outcome {
  failedItems: FailedItem[];
  /** The server holds something newer than what was sent. */
  needsRefresh: boolean;
  /** What the account wrote in a list that it has lost meanwhile lies in its inbox now. */
  isKeptInInbox?: true;
}

type Fate = 'taken' | 'failed' | 'lostAccess' | Refusal;

const isRefusal = (fate: Fate): fate is Refusal => fate === 'tooLong' || fate === 'unreadable';

/** What the server makes is not among them: it passes over such records without a word. */
const UPLOADED = new Set<string>(UPLOAD_MODEL_LIST);

/** In steps of one record. */
export function* takeRecords(
  backend: Backend,
  account: string,
  modelName: string,
  sent: readonly unknown[],
): Generator<void, Outcome> {
  const outcome: Outcome = { failedItems: [], needsRefresh: false };
  if (!UPLOADED.has(modelName)) return outcome;

  const { records } = backend;
  let lists = new Set<string>();
  const mayWrite = ({ owner, list }: Place) => (list ? lists.has(list) : owner === account);

  /** The device that sent it had not heard of the deletion. */
  const isInDeletedSubList = ({ subCategoryId }: WireRecord): boolean =>
    Boolean(subCategoryId) &&
    isDeleted(records.get('TaskCategory', subCategoryId as string)?.docStatus as number | null | undefined);

  /** Not by the account's doing: lists are made here, so the server has lost it. */
  const isInLostList = ({ categoryId }: WireRecord): boolean =>
    isInLists(modelName) && Boolean(categoryId) && !records.get('TaskCategory', categoryId as string);

  const isOthers = ({ createdBy }: Properties): boolean => Boolean(createdBy) && createdBy !== account;

  /** What a day of a series said before anybody touched it, when the account has lost the series. */
  const lostTemplateOf = ({ recurringTaskId }: Properties): WireRecord | null => {
    const rule = recurringTaskId ? records.find('RecurringTaskV1', recurringTaskId as string) : null;
    const master = rule && !mayWrite(rule.place) ? records.get('TaskV1', rule.record.task as string) : null;
    const stamps = { updatedAt: new Date(FIRST_EDIT).toISOString(), changeTimes: {} };
    return master && { ...master, ...stamps, docStatus: DOC_STATUS.NORMAL };
  };

  /** A rule is worth nothing without the task that it repeats: it stays with it, or goes where the account has taken it. */
  const besideLostMaster = (version: Properties): WireRecord | null => {
    const master = version.task ? records.find('TaskV1', version.task as string) : null;
    if (!master || mayWrite(master.place)) return null;
    return { ...version, _id: version._id as string, categoryId: master.record.categoryId };
  };

  /** The record is out of reach, but not what the account has made of it. */
  const giveUp = (version: Properties, known: WireRecord): Fate => {
    const own = keepOwn(modelName, version, known, account);
    if (own) {
      const fate = take(own);
      // The device alone has these words: it must not let go of them.
      if (isRefusal(fate)) return fate;
      outcome.needsRefresh = true;
      if (!own.categoryId) outcome.isKeptInInbox = true;
    }
    return 'lostAccess';
  };

  /** After a loss, what somebody else has made is theirs to bring back. Another member may do so once they had their time. */
  const isMakersToReturn = (version: Properties, { list }: Place): boolean =>
    Boolean(list) &&
    lists.has(list!) &&
    isOthers(version) &&
    backend.starts.isMakersTurn(list!, backend.world.clock()) &&
    backend.lists.isMember(list!, version.createdBy as string);

  const take = (version: Properties): Fate => {
    const found = records.find(modelName, version._id as string);
    const isElsewhere = found !== null && !mayWrite(found.place);
    if (isElsewhere && !isInWayOfDay(records, modelName, found, version, account))
      return giveUp(version, found.record);
    const lostRule = found ? null : besideLostMaster(version);
    if (lostRule) return giveUp(version, lostRule);
    const stored = isElsewhere ? null : found;
    const { news, isAhead } = stored
      ? mergeVersions(modelName, version, stored.record)
      : { news: version, isAhead: false };
    const merged = mergeUpload(modelName, stored, news, account);
    if (typeof merged === 'string') return merged;
    if (!found && isMakersToReturn(version, records.placeOf(modelName, merged))) return 'failed';
    if (isInDeletedSubList(merged)) merged.subCategoryId = null;
    if (mayWrite(records.placeOf(modelName, merged)) && !isInLostList(merged))
      return store(version, merged, found, isAhead);

    // The account has lost the list that the record was put into.
    if (!isInLists(modelName)) return 'lostAccess';
    const original = stored
      ? null
      : (lostTemplateOf(version) ?? (isOthers(version) ? withoutEdits(version) : null));
    if (original) return giveUp(version, original);
    if (!stored && modelName === 'TaskV1' && !isDeleted(merged.docStatus as number | null))
      outcome.isKeptInInbox = true;
    const placeBefore = stored && !isInLostList(stored.record) ? stored.record : INBOX;
    return store(version, leaveAt(modelName, merged, placeBefore), found, true);
  };

  /** `isAhead`: something in the merged record is later than in the version that was sent. */
  const store = (
    version: Properties,
    merged: WireRecord,
    found: StoredRecord | null,
    isAhead: boolean,
  ): Fate => {
    const place = records.placeOf(modelName, merged);
    const isElsewhere = found !== null && !mayWrite(found.place);
    // Unless the answer got lost, and the device asks again.
    const hasNews = !found || isElsewhere || !deepEqual(merged, found.record);
    if (hasNews) {
      // Who loses sight of the record is sent its deletion, dated between the version that they have and this one.
      const isMovedInTie =
        found &&
        !isElsewhere &&
        merged.updatedAt === found.record.updatedAt &&
        scopeOf(found.place) !== scopeOf(place);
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
    // The account may have left one between two steps.
    lists = new Set(records.listsOf(account));
    const version = parseRecord(modelName, record);
    const fate = version ? take(version) : whyRefused(record);
    const id = (record as Partial<WireRecord> | null)?._id;
    const named = typeof id === 'string' ? { id } : {};
    if (fate === 'failed') outcome.failedItems.push(named);
    if (fate === 'lostAccess') outcome.failedItems.push({ ...named, lostAccess: true });
    if (isRefusal(fate)) outcome.failedItems.push({ ...named, refused: fate });
    yield;
  }
  return outcome;
}

/** A millisecond later than the version that was sent, so that the device takes the place over. */
function leaveAt(
  modelName: string,
  record: WireRecord,
  { categoryId, subCategoryId }: Properties,
): WireRecord {
  const updatedAt = laterThan(record.updatedAt, 0);
  const place = { categoryId, subCategoryId };
  const changeTimes = changeTimesAfter(modelName, record, place, updatedAt);
  return { ...record, ...place, changeTimes, updatedAt };
}

/** What is left of a version without the words that were written on it later. */
function withoutEdits(version: Properties): WireRecord {
  const edited = Object.keys(version.changeTimes ?? {}).filter((part) => WORDS.includes(part));
  return { ...version, ...Object.fromEntries(edited.map((part) => [part, null])) } as WireRecord;
}

/** null for a malformed record. */
export function parseRecord(modelName: string, record: unknown): Properties | null {
  try {
    const version = readRecord(modelName, record);
    return version._id ? version : null;
  } catch {
    return null;
  }
}
