// A rule with its master task, read once for many questions: on which days it falls, when, and as which day it counts.
import { dateInRecurring } from '#core/dates/dateInRecurring.ts';
import { combineDate, dateFromDateOnly, endOfDay, formatDateToYMD, moveDays } from '#core/dates/day.ts';
import { getTaskNextDate } from '#core/dates/getTaskNextDate.ts';
import { RepeatHitType } from '#core/dates/repeatHitType.ts';
import { getAdjustedRepeatInfo, type RepeatInfo } from '#core/dates/repeatInfo.ts';
import { getRecurringFinishBeforeDateOnly, getStableTaskDate } from '#core/dates/taskDay.ts';
import { isDeleted } from '#core/schema/docStatus.ts';
import type { RecurringTask } from '#core/schema/RecurringTask.ts';
import type { Task } from '#core/schema/Task.ts';

export interface Series {
  readonly rule: RecurringTask;
  readonly master: Task;
  /** The first day, at the clock time of all occurrences. */
  readonly start: Date;
  readonly info: RepeatInfo;
  readonly endDate: Date | null;
  readonly endDateOnly: string | null;
  /** Occurrences up to this day count as finished. */
  readonly finishedUntil: string | null;
}

/** null when the rule or its master is deleted, or the master has no date. */
export function readSeries(rule: RecurringTask): Series | null {
  const master = rule.task;
  if (isDeleted(rule.docStatus) || !master?.time || isDeleted(master.docStatus)) return null;
  return {
    rule,
    master,
    start: getStableTaskDate(master.time, master.dateOnly),
    info: getAdjustedRepeatInfo(rule),
    endDate: rule.endDate,
    endDateOnly: rule.endDateOnly,
    finishedUntil: getRecurringFinishBeforeDateOnly(rule),
  };
}

export const fallsOn = ({ start, info, endDate, endDateOnly }: Series, day: Date): boolean =>
  dateInRecurring(day, start, info, endDate, null, endDateOnly) === RepeatHitType.isHit;

/** The first occurrence after the day of the date. */
export const nextAfterDay = ({ start, info, endDate, endDateOnly }: Series, date: Date): Date | null =>
  getTaskNextDate(start, endOfDay(date), info, endDate, null, endDateOnly);

export const occurrenceTime = ({ start }: Series, day: Date): Date => combineDate(day, start);

export const isFinishedOn = ({ finishedUntil }: Series, day: Date): boolean =>
  finishedUntil !== null && formatDateToYMD(day) <= finishedUntil;

/**
 * The day that an occurrence is generated for, in the calendar of the series: a timed series keeps the days of the zone
 * that it was made in. It is the same on all devices, wherever they are, and names the occurrence together with the rule.
 */
export const generatedDay = ({ info }: Pick<Series, 'info'>, localDay: Date): string =>
  formatDateToYMD(info._dayShift ? moveDays(localDay, -info._dayShift) : localDay);

export const localDay = ({ info }: Pick<Series, 'info'>, day: string): Date =>
  moveDays(dateFromDateOnly(day), info._dayShift ?? 0);

/** What a series generates is as old as its rule until somebody changes it: unfolding never beats an edit made elsewhere. */
export function generatedStamps({ createdAt }: RecurringTask) {
  const stamp = createdAt ?? new Date(0);
  return { createdAt: stamp, updatedAt: stamp };
}
