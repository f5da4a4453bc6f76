// What each repeat means: on which days it falls, and what it is called.
import { getTomorrow } from '#core/dates/day.ts';
import {
  checkMemoryCurveDay,
  isSameDayInMonth,
  isSameDayInWeek,
  isSameDayInYear,
  isWeekday,
} from './compareDays.ts';
import { customRule } from './customRule.ts';
import { nextInDays, nextInMonths, nextReviewDay, nextWorkday } from './nextDays.ts';
import { type RepeatInfo, RepeatType } from './repeatInfo.ts';

/** `first` is the first day of the series. */
export interface RepeatRule {
  fallsOn: (day: Date, first: Date) => boolean;
  /** The next day after `passed` that it may fall on; null when it never will again. */
  next: (first: Date, passed: Date) => Date | null;
}

interface Preset extends RepeatRule {
  label: string;
  /** Its days stay what they are when the first one moves. */
  isFixed: boolean;
}

const NEVER: RepeatRule = { fallsOn: () => false, next: () => null };

const PRESETS: Record<Exclude<RepeatType, typeof RepeatType.Custom>, Preset> = {
  [RepeatType.None]: { label: '不重复', isFixed: false, ...NEVER },
  [RepeatType.Daily]: {
    label: '每天重复',
    isFixed: true,
    fallsOn: () => true,
    next: (_, passed) => getTomorrow(passed),
  },
  [RepeatType.Weekly]: {
    label: '每周重复',
    isFixed: false,
    fallsOn: isSameDayInWeek,
    next: (first, passed) => nextInDays(first, passed, 7),
  },
  [RepeatType.Monthly]: {
    label: '每月重复',
    isFixed: false,
    fallsOn: isSameDayInMonth,
    next: (first, passed) => nextInMonths(first, passed, 1),
  },
  [RepeatType.Yearly]: {
    label: '每年重复',
    isFixed: false,
    fallsOn: isSameDayInYear,
    next: (first, passed) => nextInMonths(first, passed, 12),
  },
  [RepeatType.Workday]: {
    label: '每周工作日',
    isFixed: true,
    fallsOn: isWeekday,
    next: (_, passed) => nextWorkday(passed),
  },
  [RepeatType.Ebbinghaus]: {
    label: '艾宾浩斯记忆法',
    isFixed: false,
    fallsOn: checkMemoryCurveDay,
    next: nextReviewDay,
  },
};

/** null for a custom repeat, and for one that only a later version of the app knows. */
export const presetOf = ({ repeat }: RepeatInfo): Preset | null =>
  (PRESETS as Record<number, Preset | undefined>)[repeat] ?? null;

export const ruleOf = (info: RepeatInfo): RepeatRule =>
  (info.repeat === RepeatType.Custom ? customRule(info) : presetOf(info)) ?? NEVER;
