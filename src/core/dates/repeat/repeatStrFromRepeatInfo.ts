// A repeat rule in words.
import { formatWeekDay } from '#core/dates/dateText.ts';
import { type RepeatInfo, RepeatType } from './repeatInfo.ts';
import { presetOf } from './repeatRules.ts';

const SUNDAY_FIRST = [0, 1, 2, 3, 4, 5, 6];
const MONDAY_FIRST = [1, 2, 3, 4, 5, 6, 0];

export function repeatStrFromRepeatInfo(info: RepeatInfo): string {
  if (info.repeat !== RepeatType.Custom) return presetOf(info)?.label ?? '无';
  const every = `每${info.interval || ''}`;
  switch (info.customType) {
    case 'DAY':
      return `${every}天重复`;
    case 'WEEK':
      return `${every}周:${weekDaysText(info.weekInfo ?? [])}`;
    case 'MONTH':
      return `${every}月:${monthDaysText(info.monthInfo ?? [])}`;
    default:
      return '自定义重复';
  }
}

/** Five or six chosen days are told by what is missing. */
function weekDaysText(chosen: readonly number[]): string {
  if (chosen.length >= 7) return '每天';
  if (chosen.length >= 5) return `除了${namesOf(SUNDAY_FIRST.filter((day) => !chosen.includes(day)))}`;
  return namesOf(MONDAY_FIRST.filter((day) => chosen.includes(day)));
}

const namesOf = (weekDays: number[]) => weekDays.map(formatWeekDay).join('、');

const monthDaysText = (chosen: readonly number[]) =>
  chosen
    .toSorted((a, b) => a - b)
    .map((day) => `${day}日`)
    .join('、');
