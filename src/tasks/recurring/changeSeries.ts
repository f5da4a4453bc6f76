// A new schedule for a series. Rule and master stay what they are; from today on, days that nobody has touched follow them or go, and
// what somebody made of a day stays where it stood.
import {
  dateFromDateOnly,
  formatDateToYMD,
  getDeviceTimezone,
  moveDays,
  startOfDay,
} from '#core/dates/day.ts';
import { isSameRepeat } from '#core/dates/repeat/isSameRepeat.ts';
import { getRepeatInfo } from '#core/dates/repeat/repeatInfo.ts';
import { presetOf } from '#core/dates/repeat/repeatRules.ts';
import { getRecurringEndDate } from '#core/dates/taskDay.ts';
import { getWeekStart } from '#core/dates/week.ts';
import { updateRecurringTaskDoc } from '#core/records/recurringTaskDocs.ts';
import { updateTaskDoc } from '#core/records/taskDocs.ts';
import type { RecurringTask } from '#core/schema/RecurringTask.ts';
import type { Task } from '#core/schema/Task.ts';
import { dayShiftOf, generatedDay, localDayOf, markedDay } from '#core/series/generatedDay.ts';
import { readSeries, type Series } from '#core/series/readSeries.ts';
import type { Database } from '#platform/objectdb/Database.ts';
import type { DateSheetResult } from '#tasks/DateSheetResult.ts';
import { changeWithDays } from './alignCopies.ts';
import { scheduleFields } from './changeTask.ts';
import { changeWithSeries } from './copiedParts.ts';
import { dateRecordsOf, marksOf, updateRecurringTaskDateRecordDoc } from './dateRecords.ts';
import { createNextTask, generatedDayOf, occurrencesOf, storeOccurrence } from './recurringEngine.ts';

interface SeriesSchedule extends DateSheetResult {
  time: Date;
}

export function changeSeries(database: Database, rule: RecurringTask, schedule: SeriesSchedule): void {
  const series = readSeries(rule);
  if (!series) return;
  const { time, isWhole, reminderConfig, repeatInfo, endDate } = schedule;
  const [first, today] = [startOfDay(time), startOfDay(new Date())];
  const [oldEnd, newEnd] = [dayTextOf(getRecurringEndDate(rule)), dayTextOf(endDate)];
  const isMoved = formatDateToYMD(series.start) !== formatDateToYMD(time);
  const hasNewRepeat = !isSameRepeat(getRepeatInfo(rule), repeatInfo);
  const hasOtherDays = hasNewRepeat || (isMoved && !presetOf(repeatInfo)?.isFixed);
  const goesOn = isBefore(oldEnd, formatDateToYMD(today)) && !isBefore(newEnd, formatDateToYMD(today));
  const from = holdsFrom(rule, series, first, hasOtherDays || goesOn);
  const isLost = (day: string) => day < formatDateToYMD(from) || isBefore(newEnd, day);
  storeFinishedDays(database, rule, series, isLost);

  const { master } = series;
  changeWithDays(database, rule, () => {
    updateTaskDoc(master, {
      ...scheduleFields(time, isWhole, reminderConfig),
      repeat: repeatInfo.repeat,
      // Whole days had no zone, and a new repeat speaks of the days of this device.
      ...((master.isWhole || hasOtherDays) && { timezone: getDeviceTimezone() }),
    });
    // A new clock time can move the calendar of the series.
    const dayShift = dayShiftOf(rule);
    const isRenamed = dayShift !== series.dayShift;
    if (isRenamed) renameGeneratedDays(database, rule, series.dayShift - dayShift);
    const changes = {
      ...((isMoved || hasOtherDays || goesOn || isRenamed) && {
        startDate: dateFromDateOnly(generatedDay(first, dayShift)),
        holdsFrom: generatedDay(from, dayShift),
      }),
      // One that merely gained empty lists is no new choice.
      ...(hasNewRepeat && { repeat: repeatInfo.repeat, repeatInfo, weekStart: getWeekStart() }),
      ...(newEnd !== oldEnd && { endDate, endDateOnly: endDate && generatedDay(endDate, dayShift) }),
    };
    // Unchanged, it makes way for what another device has chosen.
    if (Object.keys(changes).length > 0) updateRecurringTaskDoc(rule, changes);
  });

  if (isMoved || hasOtherDays || goesOn) createNextTask(database, master, moveDays(from, -1));
  else if (oldEnd && newEnd && newEnd > oldEnd)
    createNextTask(database, master, moveDays(dateFromDateOnly(oldEnd), -1));
}

const dayTextOf = (date: Date | null): string | null => date && formatDateToYMD(date);

const isBefore = (end: string | null, day: string): boolean => end !== null && end < day;

/** The past must not fill with tasks that nobody ever had, unless the series was made just now or is to begin earlier. */
function holdsFrom(
  rule: RecurringTask,
  { start, from }: Series<Task>,
  first: Date,
  hasOtherDays: boolean,
): Date {
  const today = startOfDay(new Date());
  if (Number(rule.createdAt) >= Number(today)) return first;
  const wasChanged = formatDateToYMD(from) > formatDateToYMD(start);
  const least = hasOtherDays ? today : wasChanged ? startOfDay(from) : first;
  return first < least ? least : first;
}

/** What was finished in one go is stored before the series loses its day. */
function storeFinishedDays(
  database: Database,
  rule: RecurringTask,
  series: Series<Task>,
  isLost: (day: string) => boolean,
): void {
  const { finishedUntil } = series;
  if (!finishedUntil) return;
  const markOn = marksOf(rule);
  let date = series.nextAfterDay(moveDays(series.from, -1));
  for (; date && formatDateToYMD(date) <= finishedUntil; date = series.nextAfterDay(date)) {
    if (isLost(formatDateToYMD(date)) && markOn(generatedDay(date, series.dayShift)) === null)
      storeOccurrence(database, rule, series, date);
  }
}

/** In another zone than the series' own, a new clock time can put an occurrence on the neighbouring day there. */
function renameGeneratedDays(database: Database, rule: RecurringTask, days: number): void {
  const move = (day: string) => formatDateToYMD(localDayOf(day, days));
  for (const task of occurrencesOf(database, rule._id)) {
    const day = generatedDayOf(task);
    if (day) changeWithSeries(task, () => updateTaskDoc(task, { generatedDateOnly: move(day) }));
  }
  for (const record of dateRecordsOf(rule._id)) {
    updateRecurringTaskDateRecordDoc(record, { generatedDateOnly: move(markedDay(record)) });
  }
}
