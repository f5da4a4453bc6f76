// A list can be lost while one of its members is offline: it was deleted, or they were removed. What they wrote there meanwhile
// must not go with it.
import { idOfOwn } from '#core/records/hashedId.ts';
import { mergeVersions } from '#core/records/mergeVersions.ts';
import { deepEqual } from '#platform/objectdb/deepEqual.ts';
import { isDeleted } from '#core/schema/bookkeeping.ts';
import { TaskStatus } from '#core/schema/Task.ts';
import type { WireRecord } from '../storage/RecordStore.ts';
import type { Properties } from './readRecord.ts';

/** Tasks, and what makes them a series. */
export const isInLists = (modelName: string): boolean =>
  ['TaskV1', 'RecurringTaskV1', 'RecurringTaskDateRecord'].includes(modelName);

export const INBOX = { categoryId: null, subCategoryId: null };
const SINGLE = { recurringTaskId: null, generatedAt: null, generatedDateOnly: null, repeat: 0 };

/** What somebody reads in a task; a tick is worth no copy. */
export const WORDS: readonly string[] = ['title', 'detail', 'subTasks', 'attachment'];
const wordsOf = ({ title, detail, subTasks, attachment }: Properties) => [
  title,
  detail || '',
  ((subTasks ?? []) as { title: string }[]).map((item) => item.title),
  attachment ?? [],
];

/** Whether the account has written something on the task that `known` doesn't say. */
export function hasNewWords(sent: Properties, known: WireRecord): boolean {
  const { news } = mergeVersions('TaskV1', sent, known);
  return !deepEqual(wordsOf({ ...known, ...news }), wordsOf(known));
}

/**
 * What the account keeps of a record that is out of its reach by now, under an id of its own: what it had taken out of the list
 * stays where it was put, with its series, and words stand on a single task in the inbox. null when there is nothing to keep.
 */
export function keepOwn(
  modelName: string,
  sent: Properties,
  stored: WireRecord,
  account: string,
): Properties | null {
  if (!isInLists(modelName) || isDeleted(sent.docStatus as number | null)) return null;
  const idOfCopy = (id: unknown) => id && idOfOwn(id as string, account);
  const copy = { ...sent, _id: idOfCopy(sent._id), createdBy: account };
  const { news } = mergeVersions(modelName, sent, stored);
  if ('categoryId' in news && news.categoryId !== stored.categoryId) {
    const { task, recurringTaskId } = sent;
    return {
      ...copy,
      ...(task !== undefined && { task: idOfCopy(task) }),
      ...(recurringTaskId !== undefined && { recurringTaskId: idOfCopy(recurringTaskId) }),
    };
  }
  if (modelName !== 'TaskV1' || !hasNewWords(sent, stored)) return null;
  const isMaster = sent.status === TaskStatus.RecurringSource;
  return { ...copy, ...INBOX, ...SINGLE, ...(isMaster && { status: TaskStatus.Normal }) };
}
