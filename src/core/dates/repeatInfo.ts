// The description of a repeat rule, and its shift when a timed series lives in another time zone than the device.
import { toJSONPure } from '#core/records/plainData.ts';
import { type DateInput, getDayShift, knownDay, toDate } from './day.ts';
import { RepeatType } from './repeatType.ts';
import type { ScheduledTask } from './taskDay.ts';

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
  /** Days that the series lies later here than in its own zone. Worked out for each use, never stored. */
  _dayShift?: number;
}

interface RepeatingRule {
  repeat: number;
  repeatInfo?: RepeatInfo | null;
}

interface RuleWithMaster extends RepeatingRule {
  task?: ScheduledTask | null;
}

/** A plain copy that the caller may change. */
export function getRepeatInfo(rule?: RepeatingRule | null): RepeatInfo {
  if (!rule) return { repeat: RepeatType.None };
  return rule.repeatInfo ? toJSONPure(rule.repeatInfo) : { repeat: rule.repeat };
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
