// The occurrences of series that are not stored: copies of their masters, made for the days on show and never written.
import {
  dateFromDateOnly,
  endOfDay,
  formatDateToYMD,
  moveDays,
  startOfDay,
  toDate,
  type DateInput,
} from '#core/dates/day.ts';
import { activeObjects } from '#core/records/activeObjects.ts';
import { currentOwner } from '#core/records/SharedCommon.ts';
import type { Plain } from '#core/records/toJSONPure.ts';
import type { RecurringTask } from '#core/schema/RecurringTask.ts';
import { RecurringTaskDateRecord } from '#core/schema/RecurringTaskDateRecord.ts';
import type { Task } from '#core/schema/Task.ts';
import type { Results } from '#platform/objectdb/Results.ts';
import { getSortCreatedAtFromTask, getSortTimeFromDate, sortTasks, type SortableTask } from '../taskSort.ts';
import { TaskStatus } from '../taskStatus.ts';
import { dateRecordsOf, markedDay } from './dateRecords.ts';
import { localDayOf } from './generatedDay.ts';
import { isFinishedOn, occurrenceTime, readSeries, type Series } from './readSeries.ts';

/** A plain copy of the master, `_id` included, moved to one day. */
export type VirtualTask = Plain<Task> & { isVirtual: true };

interface DatedTask {
  readonly time?: DateInput | null;
  readonly dateOnly?: string | null;
}

/** The stored tasks and virtual occurrences of each day, in the order of all lists. Days ascend as "YYYY-MM-DD". */
export function buildTasksForDays<T extends SortableTask>(
  days: readonly string[],
  storedTasks: Iterable<T>,
  rules: Iterable<RecurringTask>,
  records?: Iterable<RecurringTaskDateRecord>,
): (T | VirtualTask)[][] {
  const [first] = days;
  const last = days.at(-1);
  if (first === undefined || last === undefined) return [];
  const shown = days.map((day) => ({ day, date: dateFromDateOnly(day), tasks: [] as (T | VirtualTask)[] }));
  const tasksOf = new Map<string | null, (T | VirtualTask)[]>(shown.map(({ day, tasks }) => [day, tasks]));
  for (const task of storedTasks) tasksOf.get(dayOf(task))?.push(task);

  const marked = markedDaysByRule(records ?? queryDateRecordsInRange(first, last));
  for (const rule of rules) {
    const occurrenceOn = expand(rule, marked.get(rule._id));
    for (const { day, date, tasks } of shown) {
      const occurrence = occurrenceOn(day, date);
      if (occurrence) tasks.push(occurrence);
    }
  }
  return shown.map(({ tasks }) => sortTasks(tasks));
}

/** The virtual occurrences of one day, in the order of the rules. */
export function getRecurringTaskToTasks(day: DateInput, rules: Iterable<RecurringTask>): VirtualTask[] {
  const date = startOfDay(day);
  const text = formatDateToYMD(date);
  const marked = markedDaysByRule(queryDateRecordsInRange(text, text));
  return Array.from(rules, (rule) => expand(rule, marked.get(rule._id))(text, date)).filter(
    (task) => task !== null,
  );
}

/** The given tasks of a day together with its virtual occurrences. */
export const putRecurringTaskToTasks = <T extends SortableTask>(
  day: DateInput,
  tasks: Iterable<T>,
  rules: Iterable<RecurringTask>,
): (T | VirtualTask)[] => sortTasks([...tasks, ...getRecurringTaskToTasks(day, rules)]);

/** The task of each day that the rule falls on: the given stored one, else a virtual one. */
export function getTasksForRecurringTaskInRange<T extends DatedTask>(
  rule: RecurringTask,
  storedTasks: Iterable<T>,
  from: Date,
  to: Date,
): Map<string, T | VirtualTask> {
  const tasks = new Map<string, T | VirtualTask>();
  const series = readSeries(rule);
  if (!series) return tasks;
  const stored = new Map(Array.from(storedTasks, (task) => [dayOf(task), task]));
  const occurrenceOn = expand(rule, new Set(dateRecordsOf(rule._id).map(markedDay)));
  for (let date = startOfDay(from); date <= to; date = moveDays(date, 1)) {
    const day = formatDateToYMD(date);
    const task = (series.fallsOn(date) && stored.get(day)) || occurrenceOn(day, date);
    if (task) tasks.set(day, task);
  }
  return tasks;
}

/**
 * The marks that can hide an occurrence on these days. A day more on both sides: in another zone than the series' own, an
 * occurrence near midnight changes its day with the clocks.
 */
export const queryDateRecordsInRange = (first: string, last: string): Results<RecurringTaskDateRecord> => {
  const from = moveDays(dateFromDateOnly(first), -1);
  const to = endOfDay(moveDays(dateFromDateOnly(last), 1));
  return activeObjects(currentOwner().realm, RecurringTaskDateRecord).filtered(
    '(dateOnly >= $0 AND dateOnly <= $1) OR (derivedTime >= $2 AND derivedTime <= $3)',
    formatDateToYMD(from),
    formatDateToYMD(to),
    from,
    to,
  );
};

const dayOf = ({ dateOnly, time }: DatedTask): string | null =>
  dateOnly || (time ? formatDateToYMD(toDate(time)) : null);

function markedDaysByRule(records: Iterable<RecurringTaskDateRecord>): Map<string, Set<string>> {
  const marked = new Map<string, Set<string>>();
  for (const record of records) {
    const ofRule = marked.get(record.recurringTaskId);
    if (ofRule) ofRule.add(markedDay(record));
    else marked.set(record.recurringTaskId, new Set([markedDay(record)]));
  }
  return marked;
}

/** Answers day by day, for local days. The master is copied once, on the first day that shows it. */
function expand(
  rule: RecurringTask,
  marked: ReadonlySet<string> = new Set(),
): (day: string, date: Date) => VirtualTask | null {
  const series = readSeries(rule);
  if (!series) return () => null;
  const { master, dayShift, fallsOn } = series;
  const hidden =
    dayShift === 0
      ? marked
      : new Set(Array.from(marked, (day) => formatDateToYMD(localDayOf(day, dayShift))));
  // Rules before version 2 keep lists of their own.
  const ignored = rule.version === 2 ? [] : rule.ignoreDate.map(formatDateToYMD);
  let copy: Plain<Task> | undefined;
  return (day, date) => {
    if (hidden.has(day) || !fallsOn(date) || ignored.includes(day)) return null;
    copy ??= templateOf(master);
    return moveToDay(copy, series, day, date);
  };
}

/** Shares its nested values with the record's own plain copy, which is what makes a month of occurrences cheap. */
const templateOf = (master: Task): Plain<Task> => ({
  ...(master.toPlain() as Plain<Task>),
  sortCreatedAt: getSortCreatedAtFromTask(master),
});

function moveToDay(copy: Plain<Task>, series: Series, day: string, date: Date): VirtualTask {
  const time = occurrenceTime(series, date);
  return {
    ...copy,
    isVirtual: true,
    status: isFinishedOn(series, day) ? TaskStatus.Finished : TaskStatus.Normal,
    time: time.toISOString(),
    sortTime: getSortTimeFromDate(time, copy.isWhole ?? true),
    sortRank: null,
    dateOnly: copy.isWhole ? day : copy.dateOnly,
  };
}
