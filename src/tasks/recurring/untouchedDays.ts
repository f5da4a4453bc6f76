// Open days of series that nobody has touched. No stored task tells of them: they come from the rule.
import { formatDateToYMD, moveDays, startOfDay } from '#core/dates/day.ts';
import { activeObjects } from '#core/records/recordLayer.ts';
import type { RecurringTask } from '#core/schema/RecurringTask.ts';
import { RecurringTaskDateRecord } from '#core/schema/RecurringTaskDateRecord.ts';
import { markedDay } from '#core/series/generatedDay.ts';
import { readSeries } from '#core/series/readSeries.ts';
import { virtualDays } from '#core/series/virtualDays.ts';
import { currentOwner } from '#core/shared/SharedCommon.ts';
import type { Results } from '#platform/objectdb/Results.ts';
import { Remembered } from '#tasks/observers/Remembered.ts';

/** In so many years even a yearly series has more days than its card shows. */
const YEARS_BACK = 31;

/** Up to the date, the latest first: "YYYY-MM-DD", as many as the caller takes. */
export function* untouchedDays(rule: RecurringTask, last: Date): Generator<string> {
  const series = readSeries(rule);
  if (!series) return;
  const showsOn = virtualDays(rule, series)(new Set(Array.from(marksOf(rule), markedDay)));
  const oldest = new Date(last.getFullYear() - YEARS_BACK, last.getMonth(), last.getDate());
  const first = startOfDay(series.from < oldest ? oldest : series.from);
  for (let date = startOfDay(last); date >= first; date = moveDays(date, -1)) {
    const day = formatDateToYMD(date);
    if (series.finishedUntil !== null && day <= series.finishedUntil) return;
    if (showsOn(day, date)) yield day;
  }
}

interface Memory {
  readonly marks: Results<RecurringTaskDateRecord>;
  readonly hasMissed: Remembered<boolean>;
}

const memories = new WeakMap<RecurringTask, Memory>();

function memoryOf(rule: RecurringTask): Memory {
  const known = memories.get(rule);
  if (known) return known;
  const marks = activeObjects(currentOwner().realm, RecurringTaskDateRecord);
  const memory = {
    marks: marks.filtered('recurringTaskId == $0', rule._id),
    hasMissed: new Remembered<boolean>(),
  };
  memories.set(rule, memory);
  return memory;
}

const marksOf = (rule: RecurringTask): Results<RecurringTaskDateRecord> => memoryOf(rule).marks;

/** Everything that the untouched days of a series follow from: one of them is another object after each change. */
export const sourcesOfDays = (rule: RecurringTask, today: Date): readonly unknown[] => [
  rule.toPlain(),
  marksOf(rule).current(),
  today.getTime(),
];

/** Takes the midnight that today began with. Screens ask it of all series after each change of any task. */
export const hasMissedDay = (rule: RecurringTask, today: Date): boolean =>
  memoryOf(rule).hasMissed.get(
    sourcesOfDays(rule, today),
    () => !untouchedDays(rule, moveDays(today, -1)).next().done,
  );
