// Writes a new schedule to a master, and keeps the days of its series named alike on all devices.
import { formatDateToYMD, getDeviceTimezone } from '#core/dates/day.ts';
import { updateTaskDoc } from '#core/records/taskDocs.ts';
import type { RecurringTask } from '#core/schema/RecurringTask.ts';
import type { Task } from '#core/schema/Task.ts';
import { dayShiftOf, localDayOf, markedDay } from '#core/series/generatedDay.ts';
import type { Database } from '#platform/objectdb/Database.ts';
import { scheduleFields } from './changeTask.ts';
import { changeWithSeries } from './copiedParts.ts';
import type { SeriesSchedule } from './createSeries.ts';
import { dateRecordsOf, updateRecurringTaskDateRecordDoc } from './dateRecords.ts';
import { generatedDayOf, occurrencesOf } from './recurringEngine.ts';

export function updateMasterSchedule(
  database: Database,
  rule: RecurringTask,
  master: Task,
  { time, isWhole, reminderConfig, repeatInfo }: SeriesSchedule,
): void {
  const shift = dayShiftOf(rule);
  updateTaskDoc(master, {
    ...scheduleFields(time, isWhole, reminderConfig),
    repeat: repeatInfo.repeat,
    // Whole days had no zone; should they get a clock time now, it is one of this device.
    ...(master.isWhole && { timezone: getDeviceTimezone() }),
  });
  renameGeneratedDays(database, rule, shift - dayShiftOf(rule));
}

/** In another zone than the series' own, a new clock time can put an occurrence on the neighbouring day there. */
function renameGeneratedDays(database: Database, rule: RecurringTask, days: number): void {
  if (days === 0) return;
  const move = (day: string) => formatDateToYMD(localDayOf(day, days));
  for (const task of occurrencesOf(database, rule._id)) {
    const day = generatedDayOf(task);
    if (day) changeWithSeries(task, () => updateTaskDoc(task, { generatedDateOnly: move(day) }));
  }
  for (const record of dateRecordsOf(rule._id)) {
    updateRecurringTaskDateRecordDoc(record, { generatedDateOnly: move(markedDay(record)) });
  }
}
