// Whoever joins a list must know what was deleted there or taken out before, but not what it said.
import { toTime } from '#core/records/timesOf.ts';
import { isDeleted } from '#core/schema/bookkeeping.ts';
import type { RecordStore, WireRecord } from '../storage/RecordStore.ts';
import type { ModelEntry } from './readModel.ts';

/** What somebody reads in the records of a list, and what stands there instead. */
const WORDS: Readonly<Record<string, Partial<WireRecord>>> = {
  TaskV1: { title: '', detail: null, subTasks: [], attachment: [] },
  TaskCategory: { title: '', remark: null },
};

/** Tells which records had gone when the account came into the list. */
export function earlierFor(records: RecordStore, account: string, list: string) {
  const [membership] = records.ownInList(account, list, 'ListMember');
  const joinedAt = toTime(membership?.updatedAt as string | undefined);
  return ({ docStatus, softDeletedAt, updatedAt }: WireRecord): boolean =>
    isDeleted(docStatus as number | null) && toTime((softDeletedAt ?? updatedAt) as string | null) < joinedAt;
}

/** What is hidden counts as older than any other words: where the record comes back, they do too. */
export function hideEarlierWords(
  records: RecordStore,
  account: string,
  list: string,
  { modelName, changes }: ModelEntry,
): WireRecord[] {
  const words = WORDS[modelName];
  if (!words) return changes;
  const isEarlier = earlierFor(records, account, list);
  const times = Object.fromEntries(Object.keys(words).map((part) => [part, 0]));
  return changes.map((record) =>
    isEarlier(record)
      ? { ...record, ...words, changeTimes: { ...(record.changeTimes as object | null), ...times } }
      : record,
  );
}
