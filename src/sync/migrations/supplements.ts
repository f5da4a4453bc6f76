// What records of older versions lack, and how it is filled in.
import { getDateStringInTimezone, getDeviceTimezone } from '#core/dates/day.ts';
import { guessTimezoneFromDayStart, guessTimezoneFromWholeDay } from '#core/dates/zones/guessTimezone.ts';
import { activeObjects, type Changes } from '#core/records/recordLayer.ts';
import { Note } from '#core/schema/Note.ts';
import { RecurringTask } from '#core/schema/RecurringTask.ts';
import { RecurringTaskDateRecord } from '#core/schema/RecurringTaskDateRecord.ts';
import { Task } from '#core/schema/Task.ts';
import { SyncStatus } from '#core/schema/bookkeeping.ts';
import type { Database } from '#platform/objectdb/Database.ts';
import type { LiveRecord } from '#platform/objectdb/LiveRecord.ts';
import type { AnyModel, Instance } from '#platform/objectdb/schema.ts';
import { isMaster } from '#tasks/taskStatus.ts';
import { completeModel } from './completeModel.ts';
import { computeRecordTimezoneFields } from './computeRecordTimezoneFields.ts';
import { convertToVersion2, NO_DATE_LISTS } from './convertToVersion2.ts';

export interface Supplement {
  /** Names the record in a report of failures. */
  kind: string;
  /** Under which name the report counts the records found; null: not counted. */
  countAs: string | null;
  find: (database: Database) => readonly LiveRecord[];
  /** False when there was nothing to write: a stamp without a change would beat real edits. */
  complete: (record: LiveRecord, database: Database) => boolean;
}

interface Definition<M extends AnyModel> extends Pick<Supplement, 'kind' | 'countAs'> {
  model: M;
  /** A query: its records stay known, so that the next sync looks at what has changed only. */
  lacks: string;
  changes: (record: Instance<M>, database: Database) => Changes<Instance<M>>;
}

function supplement<M extends AnyModel>({ kind, countAs, model, lacks, changes }: Definition<M>): Supplement {
  return {
    kind,
    countAs,
    // Whatever is on its way to the server has its turn after the next sync.
    find: (database) =>
      activeObjects(database, model).filtered('syncInfo.status == $0', SyncStatus.SYNCED).filtered(lacks)
        .items,
    complete(record, database) {
      const missing = changes(record as Instance<M>, database);
      if (Object.keys(missing).length === 0) return false;
      completeModel(record, missing as Changes<LiveRecord>);
      return true;
    },
  };
}

const dayOfEnd = (date: Date): string =>
  getDateStringInTimezone(
    date,
    isValidWholeDayTime(date) ? guessTimezoneFromWholeDay(date) : getDeviceTimezone(),
  );

const noText = (property: string): string => `(${property} == nil OR ${property} == "")`;

/** In the order in which they run. */
export const supplements: readonly Supplement[] = [
  supplement({
    kind: 'Note',
    countAs: 'note',
    model: Note,
    lacks: noText('startDateString'),
    changes: ({ startDate }) => ({
      startDateString: getDateStringInTimezone(startDate, guessTimezoneFromDayStart(startDate)),
    }),
  }),
  supplement({
    kind: 'Note-attachment',
    countAs: 'noteAttachment',
    model: Note,
    lacks: 'imgUrl != nil AND imgUrl != ""',
    // The old property is emptied: otherwise a picture that the user removes would be back after the next sync.
    changes: ({ imgUrl, attachment }) => ({
      imgUrl: null,
      ...(!attachment.includes(imgUrl!) && { attachment: [imgUrl!, ...attachment] }),
    }),
  }),
  supplement({
    kind: 'Task',
    countAs: 'task',
    model: Task,
    lacks: `${noText('timezone')} OR (isWhole == true AND time != nil AND ${noText('dateOnly')})`,
    changes(task, database) {
      const zone = guessTaskTimezone(task, database);
      return {
        ...(!task.timezone && { timezone: zone }),
        ...(task.isWhole &&
          task.time &&
          !task.dateOnly && { dateOnly: getDateStringInTimezone(task.time, zone) }),
      };
    },
  }),
  supplement({
    kind: 'Record',
    countAs: 'record',
    model: RecurringTaskDateRecord,
    lacks: `derivedTime == nil OR ${noText('dateOnly')}`,
    changes(record, database) {
      const { recurringTaskId, date, type } = record;
      const fields = computeRecordTimezoneFields(database, { recurringTaskId, date, type: type || 'derive' });
      return {
        ...(!record.dateOnly && { dateOnly: fields.dateOnly }),
        ...(!record.derivedTime && { derivedTime: fields.derivedTime }),
      };
    },
  }),
  supplement({
    kind: 'RecurringTask',
    countAs: 'recurringTask',
    model: RecurringTask,
    lacks: `(endDate != nil AND ${noText('endDateOnly')}) OR (finishBeforeDate != nil AND ${noText('finishBeforeDateOnly')})`,
    changes: ({ endDate, endDateOnly, finishBeforeDate, finishBeforeDateOnly }) => ({
      ...(endDate && !endDateOnly && { endDateOnly: dayOfEnd(endDate) }),
      ...(finishBeforeDate && !finishBeforeDateOnly && { finishBeforeDateOnly: dayOfEnd(finishBeforeDate) }),
    }),
  }),
  supplement({
    kind: 'RecurringTask-v2',
    countAs: 'v1ToV2',
    model: RecurringTask,
    lacks: 'version != 2',
    changes: convertToVersion2,
  }),
  supplement({
    kind: 'RecurringTask-cleanup',
    countAs: null,
    model: RecurringTask,
    lacks: 'version == 2 AND (ignoreDate.@count > 0 OR deriveDate.@count > 0 OR deleteDate.@count > 0)',
    changes: () => NO_DATE_LISTS,
  }),
  supplement({
    kind: 'Task-generatedDateOnly',
    countAs: 'generatedDateOnly',
    model: Task,
    lacks: `generatedAt != nil AND ${noText('generatedDateOnly')}`,
    changes({ isWhole, dateOnly, generatedAt, timezone }): Changes<Task> {
      if (isWhole) return dateOnly ? { generatedDateOnly: dateOnly } : {};
      const zone = timezone || guessTimezoneFromDayStart(generatedAt!);
      return { generatedDateOnly: getDateStringInTimezone(generatedAt!, zone) };
    },
  }),
];

/** Whether the instant is the end of a whole day: 59.999 seconds past some minute. */
const isValidWholeDayTime = (date: Date): boolean =>
  date.getSeconds() === 59 && date.getMilliseconds() === 999;

/** The zone that a task was made in, as far as its dates tell. With a database, the master of a series takes the zone of its first occurrence. */
function guessTaskTimezone(task: Task, database?: Database): string {
  const { recurringTaskId, generatedAt, isWhole, time } = task;
  if (recurringTaskId && generatedAt) return guessTimezoneFromDayStart(generatedAt);
  if (isWhole && time && isValidWholeDayTime(time)) return guessTimezoneFromWholeDay(time);
  const occurrence = database && isMaster(task) && recurringTaskId && time ? firstOccurrence() : undefined;
  return occurrence ? occurrence.timezone || guessTaskTimezone(occurrence) : getDeviceTimezone();

  function firstOccurrence(): Task | undefined {
    const series = database!.objects(Task).filtered('recurringTaskId == $0', recurringTaskId);
    return series.sorted('_id').items.find((other) => !isMaster(other));
  }
}
