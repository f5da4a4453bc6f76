// A new schedule for the master of a series. What can be changed in place is; another repeat builds the series anew.
import { dateFromDateOnly, formatDateToYMD, moveDays, startOfDay } from '#core/dates/day.ts';
import { getRepeatInfo, type RepeatInfo, RepeatType } from '#core/dates/repeat/repeatInfo.ts';
import {
  getRecurringEndDate,
  getRecurringEndDateOnly,
  getRecurringStartDateOnly,
  getStableTaskDate,
} from '#core/dates/taskDay.ts';
import { combineDateInZone } from '#core/dates/zones/combineDateInZone.ts';
import { deepEqual } from '#platform/objectdb/deepEqual.ts';
import { updateRecurringTaskDoc } from '#core/records/recurringTaskDocs.ts';
import { updateTaskDoc } from '#core/records/taskDocs.ts';
import type { RecurringTask } from '#core/schema/RecurringTask.ts';
import type { ReminderConfig, Task } from '#core/schema/Task.ts';
import { dayShiftOf, generatedDay, localDayOf } from '#core/series/generatedDay.ts';
import { clockZoneOf, readSeries } from '#core/series/readSeries.ts';
import type { Database } from '#platform/objectdb/Database.ts';
import type { DateSheetResult } from '#tasks/DateSheetResult.ts';
import { syncTaskNotificationAfterCommit } from '#tasks/reminders/syncTaskNotificationAfterCommit.ts';
import { runWrite } from '#tasks/runWrite.ts';
import { isMaster, isOpen } from '#tasks/taskStatus.ts';
import { deleteTasks, scheduleFields } from './changeTask.ts';
import { changeWithSeries } from './copiedParts.ts';
import type { SeriesSchedule } from './createSeries.ts';
import { getRecurringTasks } from './derivedTasks.ts';
import { deleteDays, openDays } from './endSeries.ts';
import { createNextTask, generatedDayOf, occurrencesOf } from './recurringEngine.ts';
import { updateMasterSchedule } from './updateMasterSchedule.ts';
import { resetRecurringTask } from './updateRecurringTask.ts';

/** Series whose first day can move without changing what the repeat means. */
const MOVABLE: readonly number[] = [
  RepeatType.Daily,
  RepeatType.Monthly,
  RepeatType.Yearly,
  RepeatType.Workday,
];

/** The master, or the new one of a series built anew; null when nothing was written. */
export function updateRecurringTaskFromMaster(
  database: Database,
  master: Task,
  schedule: DateSheetResult,
): Task | null {
  const rule = isMaster(master) ? getRecurringTasks(database, master) : null;
  if (!rule) return null;
  const { time, repeatInfo } = schedule;
  const isMoved = !time || getRecurringStartDateOnly(rule) !== formatDateToYMD(time);
  const isKept =
    isSameRepeat(getRepeatInfo(rule), repeatInfo) && (!isMoved || MOVABLE.includes(repeatInfo.repeat));
  return runWrite(() => {
    if (!time || !isKept) return resetRecurringTask(database, master, schedule);
    changeInPlace(database, rule, master, { ...schedule, time }, isMoved);
    return master;
  }, database);
}

function changeInPlace(
  database: Database,
  rule: RecurringTask,
  master: Task,
  schedule: SeriesSchedule,
  isMoved: boolean,
): void {
  const { time, endDate } = schedule;
  const isReshaped = !isSameShape(master, schedule);
  const oldStart = getRecurringStartDateOnly(rule);
  const isLater = oldStart !== null && formatDateToYMD(time) > oldStart;
  const [oldEnd, newEnd] = [getRecurringEndDate(rule), endDate].map((date) => date && formatDateToYMD(date));
  const isShorter = newEnd && (!oldEnd || newEnd < oldEnd);
  const isLonger = newEnd && oldEnd && newEnd > oldEnd;
  if (isMoved || isReshaped) updateMasterSchedule(database, rule, master, schedule);
  // In the calendar of the series, which a new clock time can move.
  const endDateOnly = endDate && generatedDay(endDate, dayShiftOf(rule));
  const ruleChanges = {
    ...(isMoved && { startDate: startOfDay(time) }),
    ...(endDateOnly !== getRecurringEndDateOnly(rule) && { endDate, endDateOnly }),
  };
  if (Object.keys(ruleChanges).length > 0) updateRecurringTaskDoc(rule, ruleChanges);

  // What the user has moved outside a series that grows stays there.
  if (isMoved) deleteMissedOccurrences(database, rule, isLater);
  if (endDateOnly && isShorter) deleteDays(database, rule, (day) => day > endDateOnly);
  if (isReshaped) reshapeOpenOccurrences(database, rule, master, schedule);
  if (isMoved) createNextTask(database, master, moveDays(time, -1));
  if (isLonger) createNextTask(database, master, moveDays(dateFromDateOnly(oldEnd), -1));
}

/** Clock time, whole-day flag and reminder: what every occurrence takes over. The clock of a whole day means nothing. */
function isSameShape(master: Task, { time, isWhole, reminderConfig }: SeriesSchedule): boolean {
  return (
    master.isWhole === isWhole &&
    (isWhole || clockOf(master.time) === clockOf(time)) &&
    reminderOf(master.reminderConfig) === reminderOf(reminderConfig)
  );
}

const clockOf = (date: Date | null) => date?.toTimeString().slice(0, 'HH:mm:ss'.length);

const reminderOf = ({ type, data, time }: ReminderConfig) => JSON.stringify([type, data, time]);

/** What lies before a later first day goes, done or not; after it, the open tasks of days that are none any more. */
function deleteMissedOccurrences(database: Database, rule: RecurringTask, isLater: boolean): void {
  const series = readSeries(rule);
  if (!series) return;
  const first = generatedDay(series.start, series.dayShift);
  if (isLater) deleteDays(database, rule, (day) => day < first);
  const isMissed = (day: string | null) =>
    day !== null && day >= first && !series.fallsOn(localDayOf(day, series.dayShift));
  const missed = occurrencesOf(database, rule._id).filter(
    (task) => isOpen(task) && isMissed(generatedDayOf(task)),
  );
  const missedDays = new Set(missed.map(generatedDayOf));
  deleteTasks(database, missed);
  openDays(database, rule, (day) => missedDays.has(day));
}

/** Open occurrences from today on follow the master on their own days; what is done or past stays as it was. */
function reshapeOpenOccurrences(
  database: Database,
  rule: RecurringTask,
  master: Task,
  { time, isWhole, reminderConfig }: SeriesSchedule,
): void {
  const zone = clockZoneOf(master);
  const today = startOfDay(new Date());
  runWrite((tx) => {
    for (const task of occurrencesOf(database, rule._id)) {
      const date = getStableTaskDate(task.time, task.dateOnly);
      if (!date || date < today || !isOpen(task)) continue;
      const fields = scheduleFields(combineDateInZone(date, time, zone), isWhole, reminderConfig);
      changeWithSeries(task, () => updateTaskDoc(task, fields));
      syncTaskNotificationAfterCommit(tx, task._id);
    }
  }, database);
}

/** Whether both mean the same days. Only a custom repeat has more to it than its code. */
const isSameRepeat = (a: RepeatInfo, b: RepeatInfo): boolean =>
  a.repeat === b.repeat && (a.repeat !== RepeatType.Custom || repeatInfoIsEqual(a, b));

/** The chosen days count in their order. */
function repeatInfoIsEqual(a: RepeatInfo, b: RepeatInfo): boolean {
  if (a.customType !== b.customType || (a.interval || 1) !== (b.interval || 1)) return false;
  switch (a.customType) {
    case 'DAY':
      return true;
    case 'WEEK':
      return deepEqual(a.weekInfo ?? [], b.weekInfo ?? []);
    case 'MONTH':
      return deepEqual(a.monthInfo ?? [], b.monthInfo ?? []);
    default:
      return false;
  }
}
