// The occurrences of series that are not stored: copies of their masters, made for the days on show and never written.
import {
  dateFromDateOnly,
  endOfDay,
  formatDateToYMD,
  isSameDay,
  moveDays,
  startOfDay,
  toDate,
  type DateInput,
} from '#core/dates/day.ts';
import { dayText } from '#core/dates/taskDay.ts';
import { activeObjects } from '#core/records/recordLayer.ts';
import { currentOwner } from '#core/shared/SharedCommon.ts';
import type { Plain } from '#core/records/plainData.ts';
import type { RecurringTask } from '#core/schema/RecurringTask.ts';
import { RecurringTaskDateRecord } from '#core/schema/RecurringTaskDateRecord.ts';
import type { Task } from '#core/schema/Task.ts';
import { markedDay } from '#core/series/generatedDay.ts';
import { getVirtualTaskStatus, occurrenceTime, readSeries, type Series } from '#core/series/readSeries.ts';
import { virtualDays } from '#core/series/virtualDays.ts';
import type { Results } from '#platform/objectdb/Results.ts';
import { getSortCreatedAtFromTask, getSortTimeFromDate } from '#tasks/order/taskSort.ts';
import { dateRecordsOf } from './dateRecords.ts';

/** A plain copy of the master, `_id` included, moved to one day. */
export type VirtualTask = Plain<Task> & { isVirtual: true };

interface DatedTask {
  readonly time?: DateInput | null;
  readonly dateOnly?: string | null;
  readonly generatedAt?: DateInput | null;
}

/** Reads the rules once, for many questions. The answers hold the occurrences of each day in the order of the rules. */
export function readOccurrences(
  rules: Iterable<RecurringTask>,
): (days: readonly string[]) => VirtualTask[][] {
  const expanded = Array.from(rules, (rule) => ({ ruleId: rule._id, occurrencesBeside: expand(rule) }));
  return (days) => {
    const [first] = days;
    const last = days.at(-1);
    if (first === undefined || last === undefined) return [];
    const marked = markedDaysByRule(queryDateRecordsInRange(first, last));
    const shown = days.map((day) => ({ day, date: dateFromDateOnly(day), tasks: [] as VirtualTask[] }));
    for (const { ruleId, occurrencesBeside } of expanded) {
      const occurrenceOn = occurrencesBeside(marked.get(ruleId));
      for (const { day, date, tasks } of shown) {
        const occurrence = occurrenceOn(day, date);
        if (occurrence) tasks.push(occurrence);
      }
    }
    return shown.map(({ tasks }) => tasks);
  };
}

/** The virtual occurrences of one day, in the order of the rules. */
export const getRecurringTaskToTasks = (day: DateInput, rules: Iterable<RecurringTask>): VirtualTask[] =>
  readOccurrences(rules)([formatDateToYMD(toDate(day))])[0]!;

/**
 * The task of each day that the rule falls on: the given stored one, else a virtual one. Stored ones also on days that the series had
 * before it was changed.
 */
export function getTasksForRecurringTaskInRange<T extends DatedTask>(
  rule: RecurringTask,
  storedTasks: Iterable<T>,
  from: Date,
  to: Date,
): Map<string, T | VirtualTask> {
  const tasks = new Map<string, T | VirtualTask>();
  const series = readSeries(rule);
  if (!series) return tasks;
  const stored = new Map(Array.from(storedTasks, (task) => [dayText(task.time, task.dateOnly), task]));
  const occurrenceOn = expand(rule)(new Set(dateRecordsOf(rule._id).map(markedDay)));
  for (let date = startOfDay(from); date <= to; date = moveDays(date, 1)) {
    const day = formatDateToYMD(date);
    const present = stored.get(day);
    const isItsDay = series.fallsOn(date) || (present?.generatedAt && isSameDay(present.generatedAt, date));
    const task = (isItsDay && present) || occurrenceOn(day, date);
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

function markedDaysByRule(records: Iterable<RecurringTaskDateRecord>): Map<string, Set<string>> {
  const marked = new Map<string, Set<string>>();
  for (const record of records) {
    const ofRule = marked.get(record.recurringTaskId);
    if (ofRule) ofRule.add(markedDay(record));
    else marked.set(record.recurringTaskId, new Set([markedDay(record)]));
  }
  return marked;
}

type OccurrenceOn = (day: string, date: Date) => VirtualTask | null;

/**
 * Takes the marked days and answers day by day, for local days. The master is copied once, on the first day that shows
 * it.
 */
function expand(rule: RecurringTask): (marked?: ReadonlySet<string>) => OccurrenceOn {
  const series = readSeries(rule);
  if (!series) return () => () => null;
  const showsBeside = virtualDays(rule, series);
  let template: VirtualTask | undefined;
  return (marked) => {
    const showsOn = showsBeside(marked);
    return (day, date) => {
      if (!showsOn(day, date)) return null;
      template ??= templateOf(series.master);
      return moveToDay(template, series, day, date);
    };
  };
}

/** Shares its nested values with the record's own plain copy: that is what makes a month of occurrences cheap. */
const templateOf = (master: Task): VirtualTask => ({
  ...(master.toPlain() as Plain<Task>),
  isVirtual: true,
  sortRank: null,
  sortCreatedAt: getSortCreatedAtFromTask(master),
});

function moveToDay(template: VirtualTask, series: Series, day: string, date: Date): VirtualTask {
  const time = occurrenceTime(series, date);
  return {
    ...template,
    status: getVirtualTaskStatus(series, day),
    time: time.toISOString(),
    sortTime: getSortTimeFromDate(time, template.isWhole ?? true),
    dateOnly: template.isWhole ? day : template.dateOnly,
  };
}
