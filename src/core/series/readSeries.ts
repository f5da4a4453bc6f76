// A rule with its master task, read once for many questions: on which days it falls, and when.
import { combineDateInZone } from '#core/dates/zones/combineDateInZone.ts';
import { type DateInput, dayNumber, endOfDay, knownDay, moveDays } from '#core/dates/day.ts';
import { hitTest, RepeatHitType } from '#core/dates/repeat/hitTest.ts';
import { getTaskNextDate } from '#core/dates/repeat/getTaskNextDate.ts';
import { getAdjustedRepeatInfo, type RepeatInfo } from '#core/dates/repeat/repeatInfo.ts';
import {
  getRecurringFinishBeforeDateOnly,
  getStableTaskDate,
  type ScheduledTask,
} from '#core/dates/taskDay.ts';
import { isDeleted } from '#core/schema/bookkeeping.ts';
import { TaskStatus } from '#core/schema/Task.ts';
import { localDayOf } from './generatedDay.ts';

interface Master extends ScheduledTask {
  docStatus?: number | null;
}

/** A rule as a device holds it, or as it travels. */
export interface SeriesRule<M extends Master = Master> {
  task?: M | null;
  docStatus?: number | null;
  repeat: number;
  repeatInfo?: RepeatInfo | null;
  weekStart?: number | null;
  holdsFrom?: string | null;
  endDate?: DateInput | null;
  endDateOnly?: string | null;
  finishBeforeDate?: DateInput | null;
  finishBeforeDateOnly?: string | null;
}

export interface Series<M extends Master = Master> {
  readonly master: M;
  /** The first day, at the clock time of all occurrences. */
  readonly start: Date;
  /** No day lies before it. */
  readonly from: Date;
  readonly dayShift: number;
  readonly fallsOn: (day: Date) => boolean;
  /** The first occurrence after the day of the date. */
  readonly nextAfterDay: (date: Date) => Date | null;
  /** Occurrences up to this day count as finished. */
  readonly finishedUntil: string | null;
}

/** null when the rule or its master is deleted, or the master has no date. */
export function readSeries<M extends Master>(rule: SeriesRule<M>): Series<M> | null {
  const master = rule.task;
  if (isDeleted(rule.docStatus) || !master?.time || isDeleted(master.docStatus)) return null;
  const start = getStableTaskDate(master.time, master.dateOnly);
  const info = getAdjustedRepeatInfo(rule);
  const dayShift = info._dayShift ?? 0;
  const { endDate, endDateOnly } = rule;
  const hit = hitTest(start, info, endDate, null, endDateOnly);
  // The repeat counts from the master's day, but one that was changed later holds only from then on.
  const holdsFrom = knownDay(rule.holdsFrom);
  const from = holdsFrom ? localDayOf(holdsFrom, dayShift) : start;
  const firstNumber = dayNumber(from);
  return {
    master,
    start,
    from,
    dayShift,
    fallsOn: (day) => dayNumber(day) >= firstNumber && hit(day) === RepeatHitType.isHit,
    nextAfterDay: (date) => {
      const after = dayNumber(date) < firstNumber ? moveDays(from, -1) : date;
      return getTaskNextDate(start, endOfDay(after), info, endDate, null, endDateOnly);
    },
    finishedUntil: getRecurringFinishBeforeDateOnly(rule),
  };
}

export const occurrenceTime = ({ master, start }: Series, day: Date): Date =>
  combineDateInZone(day, start, clockZoneOf(master));

/** The zone that the clock time of a series belongs to. A whole day has none. */
export const clockZoneOf = ({ isWhole, timezone }: ScheduledTask): string | null =>
  isWhole === false ? (timezone ?? null) : null;

/** The status that the occurrence of a day begins with. */
export const getVirtualTaskStatus = ({ finishedUntil }: Series, day: string): TaskStatus =>
  finishedUntil !== null && day <= finishedUntil ? TaskStatus.Finished : TaskStatus.Normal;
