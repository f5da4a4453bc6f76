// When does a repeating task come next? The step proposes days that the rule may fall on, the hit test decides.
import { combineDate, type DateInput, moveDays } from '#core/dates/day.ts';
import { getStableTaskDate } from '#core/dates/taskDay.ts';
import { hitTest, RepeatHitType } from './hitTest.ts';
import type { RepeatInfo } from './repeatInfo.ts';
import { ruleOf } from './repeatRules.ts';

/** Ends the search for a rule whose stored numbers name no day that exists. */
const MAX_CANDIDATES = 400;

/** The next occurrence strictly after `after`; null when the series has none. */
export function getTaskNextDate(
  taskTime: DateInput,
  after: Date,
  info: RepeatInfo,
  endDate?: DateInput | null,
  taskDateOnly?: string | null,
  endDateOnly?: string | null,
): Date | null {
  const first = getStableTaskDate(taskTime, taskDateOnly);
  const hitOn = hitTest(taskTime, info, endDate, taskDateOnly, endDateOnly);
  let passed = after;
  for (let tried = 0; tried < MAX_CANDIDATES; tried++) {
    const candidate = getNextDay(first, passed, info);
    if (candidate === null || candidate <= passed) return null;
    const hit = hitOn(candidate);
    if (hit === RepeatHitType.isHit) return candidate;
    if (hit !== RepeatHitType.noHit) return null;
    passed = candidate;
  }
  return null;
}

/** The next day that the rule may fall on, at the clock time of the series; null when it never will again. */
function getNextDay(taskDate: Date, after: Date, info: RepeatInfo): Date | null {
  if (taskDate > after) return new Date(taskDate);
  // Whole days from here on, those of the series' own zone. The day of `after` itself is still to come
  // when the clock time of the series lies later on it.
  const shift = info._dayShift ?? 0;
  const isStillToCome = combineDate(after, taskDate) > after;
  const first = moveDays(taskDate, -shift);
  const passed = moveDays(after, -shift - (isStillToCome ? 1 : 0));
  const next = ruleOf(info).next(first, passed);
  return next && combineDate(moveDays(next, shift), taskDate);
}
