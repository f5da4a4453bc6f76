// A list can be lost while one of its members is offline: it was deleted, or they were removed. What they wrote there meanwhile
// must not go with it.
import { idOfOwn } from '#core/records/hashedId.ts';
import { keptWords, withWordsOf } from '#core/records/textVersions.ts';
import { FIRST_EDIT, isGenerated, timesOf, type Version } from '#core/records/timesOf.ts';
import { isDeleted } from '#core/schema/bookkeeping.ts';
import type { TaskPart } from '#core/schema/recordParts.ts';
import { TaskStatus } from '#core/schema/Task.ts';
import { isInLists, type Reach } from './Reach.ts';
import type { Properties } from './readRecord.ts';

export const INBOX = { categoryId: null, subCategoryId: null };
const SINGLE = { recurringTaskId: null, generatedAt: null, generatedDateOnly: null, repeat: 0 };

/**
 * What the account keeps of a record that is out of its reach by now, under an id of its own: what it had taken out of the list
 * stays where it was put, with its series, and words stand on a single task in the inbox. null when there is nothing to keep.
 *
 * `known` says when the record was changed, and nothing else counts of it: what others have written there since could be guessed by what
 * is kept.
 */
export function keepOwn(reach: Reach, sent: Properties, known: Version): Properties | null {
  const { modelName, account } = reach;
  if (!isInLists(modelName) || isDeleted(sent.docStatus as number | null)) return null;
  const idOfCopy = (id: unknown) => id && idOfOwn(id as string, account);
  const text = modelName === 'TaskV1' && textOfCopy(sent, known);
  const copy = { ...sent, ...text, _id: idOfCopy(sent._id) as string, createdBy: account };
  if (reach.isInReach(copy) && timesOf(sent)('categoryId') >= timesOf(known)('categoryId')) {
    const { task, recurringTaskId } = sent;
    return {
      ...copy,
      ...(task !== undefined && { task: idOfCopy(task) }),
      ...(recurringTaskId !== undefined && { recurringTaskId: idOfCopy(recurringTaskId) }),
    };
  }
  if (modelName !== 'TaskV1' || !hasOwnWords(sent, known)) return null;
  const isMaster = sent.status === TaskStatus.RecurringSource;
  return { ...copy, ...INBOX, ...SINGLE, ...(isMaster && { status: TaskStatus.Normal }) };
}

/**
 * Several devices of the account may have written on the record, and nobody has the text any more that they began with: on the copy each
 * adds its own. What others wrote counts there only until one of them comes.
 */
function textOfCopy(sent: Properties, known: Version): Version {
  if (hasOwnText(sent, known)) return { madeFrom: withWordsOf('TaskV1', sent, { updatedAt: new Date(0) }) };
  return { changeTimes: { ...(sent as Version).changeTimes, detail: FIRST_EDIT } };
}

/** A description may also have been begun before others changed theirs: then its device still has to send it. */
const hasOwnText = (sent: Properties, known: Version): boolean =>
  isWritten(sent)('detail') &&
  (keptWords(sent).length > 0 || timesOf(sent)('detail') > timesOf(known)('detail'));

function hasOwnWords(sent: Properties, known: Version): boolean {
  const [timeHere, timeThere] = [timesOf(sent), timesOf(known)];
  return partsToRead(sent)
    .filter(isWritten(sent))
    .some((part) => (part === 'detail' ? hasOwnText(sent, known) : timeHere(part) > timeThere(part)));
}

/** What a day has only taken over from its series nobody has written there: it stands on the master, and would fill the inbox. */
function isWritten(sent: Properties): (part: string) => boolean {
  const timeOf = timesOf(sent);
  return (part) => !isGenerated(timeOf(part));
}

/** What somebody reads in a task, part by part: a text, or items with a time of their own. A tick is worth no copy. */
const WORDS: Readonly<Record<TaskPart, 'text' | 'items' | null>> = {
  title: 'text',
  detail: 'text',
  attachment: 'text',
  subTasks: 'items',
  level: null,
  tagId: null,
  status: null,
  categoryId: null,
  sortTime: null,
  recurringTaskId: null,
  rest: null,
};

const partsToRead = (task: Properties): string[] =>
  Object.entries(WORDS).flatMap(([part, form]) => {
    const words = task[part] as string | readonly unknown[] | null | undefined;
    if (!form || !words?.length) return [];
    return form === 'items' ? (words as { subId: string }[]).map(({ subId }) => subId) : [part];
  });
