// Stores what a device has sent of one class. Versions are merged as on the devices.
import { deepEqual } from '#platform/objectdb/deepEqual.ts';
import { UPLOAD_MODEL_LIST } from '#core/schema/schema.ts';
import type { Backend } from '../Backend.ts';
import { scopeOf } from '../storage/placeOf.ts';
import { laterThan, type WireRecord } from '../storage/RecordStore.ts';
import { type Accepted, judge } from './judge.ts';
import { Reach } from './Reach.ts';
import { type Properties, readRecord, type Refusal } from './readRecord.ts';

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
  /** By id: when records count as changed whose device is years ahead. It dates them so too. */
  redated?: Record<string, string>;
  /** What the account wrote in a list that it has lost meanwhile lies in its inbox now. */
  isKeptInInbox?: true;
}

type Fate = 'taken' | 'failed' | 'lostAccess' | Refusal;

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
  for (const record of sent) {
    const version = readRecord(modelName, record);
    // The account may have left a list between two steps.
    const reach = new Reach(backend, account, modelName);
    const fate = typeof version === 'string' ? version : take(reach, version, outcome);
    if (fate !== 'taken') outcome.failedItems.push({ ...idOf(record), ...ANSWERS[fate] });
    yield;
  }
  return outcome;
}

const ANSWERS: Record<Exclude<Fate, 'taken'>, FailedItem> = {
  failed: {},
  lostAccess: { lostAccess: true },
  tooLong: { refused: 'tooLong' },
  unreadable: { refused: 'unreadable' },
};

function idOf(record: unknown): FailedItem {
  const id = (record as Partial<WireRecord> | null)?._id;
  return typeof id === 'string' ? { id } : {};
}

function take(reach: Reach, sent: Properties, outcome: Outcome): Fate {
  const verdict = judge(reach, sent);
  if (typeof verdict === 'string') return verdict;
  if ('merged' in verdict) {
    const { _id, updatedAt } = verdict.version as WireRecord & { updatedAt: string };
    if (updatedAt !== sent.updatedAt) outcome.redated = { ...outcome.redated, [_id]: updatedAt };
    return store(reach, verdict, outcome);
  }
  const { own } = verdict;
  if (own) {
    const fate = take(reach, own, outcome);
    // The device alone has these words: it must not let go of them.
    if (fate === 'tooLong' || fate === 'unreadable') return fate;
    outcome.needsRefresh = true;
    if (!own.categoryId) outcome.isKeptInInbox = true;
  }
  return 'lostAccess';
}

function store(reach: Reach, accepted: Accepted, outcome: Outcome): Fate {
  const { records, modelName } = reach;
  const { version, merged, stored, inTheWay, isAhead } = accepted;
  const scope = scopeOf(reach.placeOf(merged));
  // Unless the answer got lost, and the device asks again.
  const hasNews = !stored || !deepEqual(merged, stored.record);
  if (hasNews) {
    // Who loses sight of the record is sent its deletion, dated between the version that they have and this one.
    const isMoved = stored !== null && scopeOf(stored.place) !== scope;
    if (isMoved && merged.updatedAt === stored.record.updatedAt)
      merged.updatedAt = laterThan(merged.updatedAt, 0);
    if (inTheWay) records.put(modelName, { ...inTheWay, _id: reach.newId() });
    records.put(modelName, merged);
  }
  if (accepted.isKeptInInbox) outcome.isKeptInInbox = true;
  if (!isAhead) return 'taken';
  // The next download brings it.
  if (!hasNews) records.changes.renew(modelName, merged._id);
  outcome.needsRefresh = true;
  // Not into another place, whose list the account may leave first: until the record is there, the device keeps asking.
  const placeThere = reach.placeOf({ ...merged, ...version, createdBy: merged.createdBy });
  return scopeOf(placeThere) === scope ? 'taken' : 'failed';
}
