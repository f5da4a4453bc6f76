// The zone that a task without one was made in, as far as its dates tell.
import { getDeviceTimezone } from '#core/dates/day.ts';
import { guessTimezoneFromDayStart, guessTimezoneFromWholeDay } from '#core/dates/guessTimezone.ts';
import { Task } from '#core/schema/Task.ts';
import type { Database } from '#platform/objectdb/Database.ts';
import { isMaster } from '#tasks/taskStatus.ts';

/** Whether the instant is the end of a whole day: 59.999 seconds past some minute. */
export const isValidWholeDayTime = (date: Date): boolean =>
  date.getSeconds() === 59 && date.getMilliseconds() === 999;

/** With a database, the master of a series takes the zone of its first occurrence. */
export function guessTaskTimezone(task: Task, database?: Database): string {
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
