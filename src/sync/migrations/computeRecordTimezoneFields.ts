// The day text and the instant of a date record that has only its day's midnight.
import { TZDate } from '@date-fns/tz';
import { getDateStringInTimezone } from '#core/dates/day.ts';
import { guessTimezoneFromDayStart } from '#core/dates/zones/guessTimezone.ts';
import { activeObjects } from '#core/records/recordLayer.ts';
import { Task } from '#core/schema/Task.ts';
import type { Database } from '#platform/objectdb/Database.ts';
import { TaskStatus } from '#tasks/taskStatus.ts';

interface MarkedDay {
  recurringTaskId: string;
  /** Local midnight of the day, in the zone of the series. */
  date: Date;
  type: string;
  /** Where the occurrence's clock time comes from; absent: from the master of the series. */
  sourceTaskTime?: Date | null;
}

export function computeRecordTimezoneFields(
  database: Database,
  { recurringTaskId, date, type, sourceTaskTime }: MarkedDay,
): { dateOnly: string; derivedTime: Date } {
  const zone = guessTimezoneFromDayStart(date);
  const dateOnly = getDateStringInTimezone(date, zone);

  const stored = type === 'derive' ? storedOccurrence(database, recurringTaskId, date) : undefined;
  if (stored?.time) return { dateOnly, derivedTime: stored.time };

  const source = sourceTaskTime === undefined ? masterTime(database, recurringTaskId) : sourceTaskTime;
  return { dateOnly, derivedTime: source ? sameClockTime(date, source, zone) : date };
}

const storedOccurrence = (database: Database, recurringTaskId: string, day: Date): Task | undefined =>
  database.objects(Task).filtered('recurringTaskId == $0 AND generatedAt == $1', recurringTaskId, day)
    .items[0];

const masterTime = (database: Database, recurringTaskId: string): Date | null | undefined =>
  activeObjects(database, Task).filtered(
    'recurringTaskId == $0 AND status == $1',
    recurringTaskId,
    TaskStatus.RecurringSource,
  ).items[0]?.time;

function sameClockTime(day: Date, source: Date, zone: string): Date {
  const clock = new TZDate(source.getTime(), zone);
  const occurrence = new TZDate(day.getTime(), zone);
  occurrence.setHours(clock.getHours(), clock.getMinutes(), clock.getSeconds(), clock.getMilliseconds());
  return new Date(occurrence.getTime());
}
