// How a task repeats: the description of its rule, and its shift when a timed series lives in another time zone than the device.
import { toJSONPure } from '#core/records/plainData.ts';
import { type DateInput, getDayShift, knownDay, toDate } from '#core/dates/day.ts';
import type { ScheduledTask } from '#core/dates/taskDay.ts';
import { MONDAY } from '#core/dates/week.ts';

/** As tasks and rules store it. */
export const RepeatType = {
  None: 0,
  Daily: 1,
  Weekly: 2,
  Monthly: 3,
  Yearly: 4,
  Workday: 5,
  Ebbinghaus: 6,
  Custom: 99,
} as const;
export type RepeatType = (typeof RepeatType)[keyof typeof RepeatType];

/** The presets, in the order in which they are offered. */
export const REPEAT_DATAS: readonly RepeatType[] = Object.values(RepeatType).filter(
  (code) => code !== RepeatType.Custom,
);

export interface RepeatInfo {
  /** A `RepeatType` code; the other fields belong to custom rules. */
  repeat: number;
  /** Every so many days, weeks or months; 0 or none counts as 1. */
  interval?: number | null;
  /** "DAY", "WEEK" or "MONTH". */
  customType?: string | null;
  /** 0 Sunday to 6 Saturday. */
  weekInfo?: readonly number[] | null;
  /** 1 to 31. */
  monthInfo?: readonly number[] | null;
  /** The weekday that its weeks begin with. Missing in a repeat that somebody chooses just now: it will be theirs. */
  weekStart?: number;
  /** Days that the series lies later here than in its own zone. Worked out for each use, never stored. */
  _dayShift?: number;
}

interface RepeatingRule {
  repeat: number;
  repeatInfo?: RepeatInfo | null;
  weekStart?: number | null;
}

interface RuleWithMaster extends RepeatingRule {
  task?: ScheduledTask | null;
}

/** A plain copy that the caller may change. */
export function getRepeatInfo(rule?: RepeatingRule | null): RepeatInfo {
  if (!rule) return { repeat: RepeatType.None };
  const info = rule.repeatInfo ? toJSONPure(rule.repeatInfo) : { repeat: rule.repeat };
  return { ...info, weekStart: rule.weekStart ?? MONDAY };
}

export function getAdjustedRepeatInfo(rule?: RuleWithMaster | null): RepeatInfo {
  const info = getRepeatInfo(rule);
  const master = rule?.task;
  if (!master?.time) return info;
  return adjustRepeatInfoForTimezone(info, master.time, master.timezone, master.dateOnly);
}

/** A whole-day master never shifts: its day text names its day everywhere. */
export function adjustRepeatInfoForTimezone(
  info: RepeatInfo,
  masterTime: DateInput,
  zone?: string | null,
  masterDateOnly?: string | null,
): RepeatInfo {
  const shift = knownDay(masterDateOnly) ? 0 : getDayShift(toDate(masterTime), zone);
  return shift === 0 ? info : { ...info, _dayShift: shift };
}
