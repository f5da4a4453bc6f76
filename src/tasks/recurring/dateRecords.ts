// One record for each day of a series that was stored ("derive") or deleted while still virtual ("delete"). Such a day
// shows no virtual occurrence and is never stored again.
import { formatDateToYMD, startOfDay } from '#core/dates/day.ts';
import {
  activeObjects,
  type Changes,
  createModel,
  deleteModel,
  hardDeleteModel,
  type NewRecord,
  updateModel,
} from '#core/records/recordLayer.ts';
import { generatedId, generatedStamps } from '#core/records/hashedId.ts';
import { currentOwner } from '#core/shared/SharedCommon.ts';
import type { RecurringTask } from '#core/schema/RecurringTask.ts';
import { RecurringTaskDateRecord } from '#core/schema/RecurringTaskDateRecord.ts';
import type { Task } from '#core/schema/Task.ts';
import { dayShiftOf, generatedDay, markedDay } from '#core/series/generatedDay.ts';

type DayMark = 'derive' | 'delete';

type NewDateRecord = Omit<NewRecord<typeof RecurringTaskDateRecord>, 'task'> & { task?: Task | null };

interface MarkOptions {
  /** The instant of the occurrence on that day. */
  derivedTime?: Date | null;
}

/** The record lies in the list of its master task. */
const createRecurringTaskDateRecordDoc = (data: NewDateRecord): RecurringTaskDateRecord =>
  createModel(RecurringTaskDateRecord, {
    ...data,
    categoryId: data.task?.categoryId ?? null,
    subCategoryId: data.task?.subCategoryId ?? null,
  });

export function updateRecurringTaskDateRecordDoc(
  record: RecurringTaskDateRecord,
  changes: Changes<RecurringTaskDateRecord>,
): void {
  updateModel(record, changes);
}

export const dateRecordsOf = (ruleId: string): readonly RecurringTaskDateRecord[] =>
  activeObjects(currentOwner().realm, RecurringTaskDateRecord).filtered('recurringTaskId == $0', ruleId)
    .items;

/** null for a day that is still open to unfolding. Rules before version 2 keep lists of their own. */
export function markOf(rule: RecurringTask, day: string): DayMark | null {
  const types = dateRecordsOf(rule._id).flatMap((record) => (markedDay(record) === day ? [record.type] : []));
  const isListed = (dates: readonly Date[]) =>
    rule.version !== 2 && dates.some((date) => formatDateToYMD(date) === day);
  if (types.includes('derive') || isListed(rule.deriveDate)) return 'derive';
  return types.length > 0 || isListed(rule.deleteDate) ? 'delete' : null;
}

/** Unfolding the series stored the day. */
export const addDeriveDateToRecurringTaskDateRecord = (
  rule: RecurringTask,
  date: Date,
  options?: MarkOptions,
): void => markDay(rule, date, 'derive', options, generatedStamps(rule));

/** The user deleted the occurrence of that day before it was ever stored. */
export const addDeleteDateToRecurringTaskDateRecord = (
  rule: RecurringTask,
  date: Date,
  options?: MarkOptions,
): void => markDay(rule, date, 'delete', options);

/** A day that has a mark keeps it. */
function markDay(
  rule: RecurringTask,
  date: Date,
  type: DayMark,
  { derivedTime = null }: MarkOptions = {},
  stamps: Pick<NewDateRecord, 'createdAt' | 'updatedAt'> = {},
): void {
  const day = generatedDay(date, dayShiftOf(rule));
  if (dateRecordsOf(rule._id).some((record) => markedDay(record) === day)) return;
  createRecurringTaskDateRecordDoc({
    _id: generatedId(currentOwner().realm, RecurringTaskDateRecord, rule._id, day),
    recurringTaskId: rule._id,
    date: startOfDay(date),
    dateOnly: formatDateToYMD(date),
    derivedTime,
    generatedDateOnly: day,
    task: rule.task,
    type,
    ...stamps,
  });
}

export function cleanAllRecurringTaskDateRecord(rule: RecurringTask, hard = false): void {
  for (const record of dateRecordsOf(rule._id)) (hard ? hardDeleteModel : deleteModel)(record);
}
