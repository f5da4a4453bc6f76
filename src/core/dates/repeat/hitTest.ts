// Does a repeat rule fall on a day? A month grid asks it of every rule on every day, so it has to stay cheap.
import { dateFromDateOnly, type DateInput, dayNumber, knownDay, moveDays, toDate } from '#core/dates/day.ts';
import type { RepeatInfo } from './repeatInfo.ts';
import { ruleOf } from './repeatRules.ts';

/** The answer. */
export const RepeatHitType = {
  /** The rule has no repeat. */
  unknown: -99,
  /** Before the first day of the series. */
  isEarly: -1,
  /** After its last day. */
  isLate: -2,
  /** Within the series, but not one of its days. */
  noHit: -3,
  isHit: 1,
} as const;
export type RepeatHitType = (typeof RepeatHitType)[keyof typeof RepeatHitType];

/**
 * Answers for many days of one series: whatever doesn't depend on the day is worked out once. `taskTime` and `taskDateOnly` are those of the
 * master task, `endDate` and `endDateOnly` those of the rule.
 */
export function hitTest(
  taskTime: DateInput,
  info: RepeatInfo,
  endDate?: DateInput | null,
  taskDateOnly?: string | null,
  endDateOnly?: string | null,
): (day: Date) => RepeatHitType {
  if (!info.repeat) return () => RepeatHitType.unknown;
  const { fallsOn } = ruleOf(info);
  const firstDay = knownDay(taskDateOnly);
  const first = firstDay ? dateFromDateOnly(firstDay) : toDate(taskTime);
  const firstNumber = dayNumber(first);
  // The rule and the end text speak of days in the series' own zone, the end date of a day here.
  const shift = info._dayShift ?? 0;
  const ruleFirst = shift === 0 ? first : moveDays(first, -shift);
  const lastDay = knownDay(endDateOnly);
  const lastNumber = lastDay ? dayNumber(lastDay) + shift : endDate ? dayNumber(toDate(endDate)) : Infinity;

  return (day) => {
    const number = dayNumber(day);
    if (number < firstNumber) return RepeatHitType.isEarly;
    if (number > lastNumber) return RepeatHitType.isLate;
    const ruleDay = shift === 0 ? day : moveDays(day, -shift);
    return fallsOn(ruleDay, ruleFirst) ? RepeatHitType.isHit : RepeatHitType.noHit;
  };
}
