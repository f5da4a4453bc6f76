// What is to become of a version that a device has sent. This only reads; `takeRecords` carries it out.
import { changeTimesAfter, mergeVersions } from '#core/records/mergeVersions.ts';
import { FIRST_EDIT, timesOf, toTime, type Version } from '#core/records/timesOf.ts';
import { isDeleted } from '#core/schema/bookkeeping.ts';
import { laterThan, type StoredRecord, type WireRecord } from '../storage/RecordStore.ts';
import { isInWayOfDay } from './isInWayOfDay.ts';
import { INBOX, keepOwn } from './keepOwn.ts';
import { mergeUpload } from './mergeUpload.ts';
import { isInLists, type Reach } from './Reach.ts';
import type { Properties, Refusal } from './readRecord.ts';

export interface Accepted {
  /** As it was sent, but for a date that can't be. */
  version: Properties;
  /** The record as it is to be stored. */
  merged: WireRecord;
  /** As it is now. */
  stored: StoredRecord | null;
  /** Another's record that has the id: it stays with its owner, under another one. */
  inTheWay: WireRecord | null;
  /** Something in `merged` is later than in the version that was sent. */
  isAhead: boolean;
  /** It was written in a list that the account has lost meanwhile. */
  isKeptInInbox?: boolean;
}

/** The record is out of reach, but not what the account has made of it: that becomes a record of its own. */
interface Lost {
  own: Properties | null;
}

/** "failed": the device may try again later. */
type Verdict = Accepted | Lost | 'failed' | Refusal;

export function judge(reach: Reach, sent: Properties): Verdict {
  const { records, modelName, account } = reach;
  // Or everything written while the server was off would count as changed at once, and the last to arrive would win.
  if (!hasSoundDate(sent, reach.now) && reach.mayClockBeLate) return 'failed';
  const found = records.find(modelName, sent._id as string);
  const isElsewhere = found !== null && !reach.mayWrite(found.place);
  const isLost = isElsewhere
    ? !isInWayOfDay(records, modelName, found, sent, account)
    : !found && isBesideLostMaster(reach, sent);
  if (isLost) return { own: keepOwn(reach, sent, found?.record ?? sent) };

  const [stored, inTheWay] = isElsewhere ? [null, found.record] : [found, null];
  const version = withSoundDate(sent, stored, reach.now);
  const { news, isAhead } = stored
    ? mergeVersions(modelName, version, stored.record)
    : { news: version, isAhead: false };
  const merged = mergeUpload(modelName, stored, news, account);
  if (typeof merged === 'string') return merged;
  if (!found && reach.isMakersToReturn(version, reach.placeOf(merged))) return 'failed';
  // The device had not heard of the deletion.
  if (reach.isInDeletedSubList(merged)) merged.subCategoryId = null;
  const accepted = { version, merged, stored, inTheWay, isAhead };
  return reach.isInReach(merged) ? accepted : leaveLostList(reach, accepted);
}

/** Milliseconds by which a clock may be fast that somebody has set by hand. */
const FASTEST_CLOCK = 2 * 86_400_000;

const hasSoundDate = ({ updatedAt }: Properties, now: number): boolean =>
  toTime(updatedAt as string | null) <= now + FASTEST_CLOCK;

/**
 * A version from a later year would have the last word until then: it counts as changed now. None of its parts is later than the whole.
 */
function withSoundDate(sent: Properties, stored: StoredRecord | null, now: number): Properties {
  return hasSoundDate(sent, now) ? sent : { ...sent, updatedAt: laterThan(stored?.record.updatedAt, now) };
}

/** The account, or the server, has lost the list that the record was put into. */
function leaveLostList(reach: Reach, accepted: Accepted): Accepted | Lost {
  const { modelName } = reach;
  const { version, merged, stored } = accepted;
  if (!isInLists(modelName)) return { own: null };
  if (stored) {
    const placeBefore = reach.isInLostList(stored.record) ? INBOX : stored.record;
    return { ...accepted, merged: leaveAt(modelName, merged, placeBefore), isAhead: true };
  }
  const untouched = untouchedVersionOf(reach, version);
  if (untouched) return { own: keepOwn(reach, version, untouched) };
  const isKeptInInbox = modelName === 'TaskV1' && !isDeleted(merged.docStatus as number | null);
  return { ...accepted, merged: leaveAt(modelName, merged, INBOX), isAhead: true, isKeptInInbox };
}

/** A rule is worth nothing without the task that it repeats: it stays with it, or goes where the account has taken it. */
function isBesideLostMaster(reach: Reach, { task }: Properties): boolean {
  const master = task ? reach.records.find('TaskV1', task as string) : null;
  return master !== null && !reach.mayWrite(master.place);
}

/** When the record was made, if not by the account: as the day of a series that it has lost, or by somebody else. */
function untouchedVersionOf(reach: Reach, version: Properties): Version | null {
  const { recurringTaskId } = version;
  const rule = recurringTaskId ? reach.records.find('RecurringTaskV1', recurringTaskId as string) : null;
  if (rule && !reach.mayWrite(rule.place)) return { updatedAt: new Date(FIRST_EDIT) };
  return reach.isOthers(version) ? { updatedAt: new Date(timesOf(version)('whole')) } : null;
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
