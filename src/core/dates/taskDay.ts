// The day of a task and the first, last and finish-before days of a rule. A day text goes before the date beside it:
// it names the same day in every time zone. Rules from before the day texts have only the dates, and a text that names no
// day counts as missing.
import {
  type DateInput,
  dateFromDateOnly,
  endOfDay,
  formatDateToYMD,
  getDayShift,
  knownDay,
  moveDays,
  toDate,
} from './day.ts';

export interface ScheduledTask {
  time?: DateInput | null;
  isWhole?: boolean | null;
  dateOnly?: string | null;
  /** The zone that a timed task was made in. */
  timezone?: string | null;
}

interface RuleStart {
  task?: ScheduledTask | null;
}

interface RuleEnd extends RuleStart {
  endDate?: DateInput | null;
  endDateOnly?: string | null;
}

interface RuleFinishBefore {
  finishBeforeDate?: DateInput | null;
  finishBeforeDateOnly?: string | null;
}

/** A date on the task's day: the end of the day that the text names, else the time itself. */
export function getStableTaskDate(time: DateInput, dateOnly?: string | null): Date;
export function getStableTaskDate(time?: DateInput | null, dateOnly?: string | null): Date | null;
export function getStableTaskDate(time?: DateInput | null, dateOnly?: string | null): Date | null {
  const day = knownDay(dateOnly);
  if (day) return endOfDay(dateFromDateOnly(day));
  return time ? toDate(time) : null;
}

/** null for a timed task: its day is the local day of its time. */
export function getEffectiveDateOnly(task: ScheduledTask): string | null {
  return task.isWhole ? knownDay(task.dateOnly) : null;
}

/** null when the master task is gone or has no time. */
export function getRecurringStartDate({ task }: RuleStart): Date | null {
  return getStableTaskDate(task?.time, task?.dateOnly);
}

export function getRecurringStartDateOnly({ task }: RuleStart): string | null {
  return dayText(task?.time, task?.dateOnly);
}

/** The last day here; null for a series without an end. The text of a timed series names the day in its own zone. */
export function getRecurringEndDate({ task, endDate, endDateOnly }: RuleEnd): Date | null {
  const lastDay = knownDay(endDateOnly);
  if (!lastDay || !task?.time || knownDay(task.dateOnly)) return getStableTaskDate(endDate, lastDay);
  const shift = getDayShift(toDate(task.time), task.timezone);
  return endOfDay(moveDays(dateFromDateOnly(lastDay), shift));
}

export function getRecurringEndDateOnly(rule: RuleEnd): string | null {
  return dayText(rule.endDate, rule.endDateOnly);
}

/** Occurrences up to this day count as finished. */
export function getRecurringFinishBeforeDateOnly(rule: RuleFinishBefore): string | null {
  return dayText(rule.finishBeforeDate, rule.finishBeforeDateOnly);
}

/** "YYYY-MM-DD", or null without any date. */
export function dayText(date?: DateInput | null, dateOnly?: string | null): string | null {
  return knownDay(dateOnly) ?? (date ? formatDateToYMD(toDate(date)) : null);
}
