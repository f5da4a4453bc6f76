// Records for the days of a series that were stored ("derive") or deleted ("delete"). Such a day
// shows no virtual occurrence and is never stored again.
import { formatDateToYMD, startOfDay } from '#core/dates/day.ts';
import {
  activeObjects,
  type Changes,
  createModel,
  type NewRecord,
  updateModel,
} from '#core/records/recordLayer.ts';
import { generatedId } from '#core/records/hashedId.ts';
import { generatedStamps } from '#core/records/timesOf.ts';
import { currentOwner } from '#core/shared/SharedCommon.ts';
import type { RecurringTask } from '#core/schema/RecurringTask.ts';
import { RecurringTaskDateRecord } from '#core/schema/RecurringTaskDateRecord.ts';
import type { Task } from '#core/schema/Task.ts';
import { dayShiftOf, generatedDay, markedDay, markName } from '#core/series/generatedDay.ts';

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

/** Tells of the days of a rule how they are marked: null for one that is still open to unfolding. */
export function marksOf(rule: RecurringTask): (day: string) => DayMark | null {
  // Rules before version 2 keep lists of their own.
  const listed = (dates: readonly Date[]) => (rule.version === 2 ? [] : dates.map(formatDateToYMD));
  const records = Map.groupBy(dateRecordsOf(rule._id), ({ type }) => type === 'derive');
  const stored = new Set([...(records.get(true) ?? []).map(markedDay), ...listed(rule.deriveDate)]);
  const deleted = new Set([...(records.get(false) ?? []).map(markedDay), ...listed(rule.deleteDate)]);
  return (day) => (deleted.has(day) ? 'delete' : stored.has(day) ? 'derive' : null);
}

/** Unfolding the series stored the day. */
export const addDeriveDateToRecurringTaskDateRecord = (
  rule: RecurringTask,
  date: Date,
  options?: MarkOptions,
): void => markDay(rule, date, 'derive', options, generatedStamps(rule));

/** Two devices that begin a series on different days share this mark: it lies where the first task does. */
export const markFirstDay = (rule: RecurringTask, date: Date, options: MarkOptions): void =>
  markDay(rule, date, 'derive', options, {}, 'first');

/** The user deleted the occurrence of that day. It may have been stored before. */
export const addDeleteDateToRecurringTaskDateRecord = (
  rule: RecurringTask,
  date: Date,
  options?: MarkOptions,
): void => markDay(rule, date, 'delete', options);

/** The day must have no mark of this type yet. */
function markDay(
  rule: RecurringTask,
  date: Date,
  type: DayMark,
  { derivedTime = null }: MarkOptions = {},
  stamps: Pick<NewDateRecord, 'createdAt' | 'updatedAt'> = {},
  name?: string,
): void {
  const day = generatedDay(date, dayShiftOf(rule));
  createRecurringTaskDateRecordDoc({
    _id: generatedId(currentOwner().realm, RecurringTaskDateRecord, rule._id, name ?? markName(type, day)),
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
