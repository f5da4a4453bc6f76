// Dates and weeks as short texts for people.
import { format } from 'date-fns/format';
import { getWeek } from 'date-fns/getWeek';
import { type DateInput, toDate } from './day.ts';
import { differenceInCalendarWeeksLocal, endOfWeekWithLocal, startOfWeekWithLocal } from './week.ts';

const WEEK_DAY_NAMES = ['周日', '周一', '周二', '周三', '周四', '周五', '周六'];
const RELATIVE_WEEK_NAMES = new Map([
  [-1, '上周'],
  [0, '本周'],
  [1, '下周'],
]);

/** 0 is Sunday. */
export function formatWeekDay(weekDay: number): string {
  return WEEK_DAY_NAMES[weekDay] ?? '';
}

/** "03月07日 09:05"; a whole day has no clock time, this year's dates have no year. */
export function formatTime(date: DateInput | null | undefined, isWhole?: boolean | null): string {
  if (!date) return '';
  const time = toDate(date);
  const year = time.getFullYear() === new Date().getFullYear() ? '' : 'yyyy年';
  return format(time, `${year}MM月dd日${isWhole ? '' : ' HH:mm'}`);
}

/** "2025.03.07"; empty for a series whose first day is not known. */
export function formatTimeYMD2(date: DateInput | null | undefined): string {
  return date ? format(toDate(date), 'yyyy.MM.dd') : '';
}

/** The last day of a series. */
export function getDeadline(date: DateInput | null | undefined): string {
  return formatTimeYMD2(date) || '永不结束';
}

/** "2025-03-07 09:05" */
export function getYMDHM(date: DateInput): string {
  return format(toDate(date), 'yyyy-MM-dd HH:mm');
}

interface WeekTitle {
  title: string;
  /** The week holds today. */
  isCurrent: boolean;
}

/** "第10周", or a relative name for the weeks around today. The week with 4 January is a year's first. */
export function getWeekTitle(date: DateInput, isRelative = true): WeekTitle {
  const day = toDate(date);
  const weeksFromNow = differenceInCalendarWeeksLocal(day, new Date());
  const relativeName = isRelative ? RELATIVE_WEEK_NAMES.get(weeksFromNow) : undefined;
  return {
    title: relativeName ?? `第${getWeek(day, { firstWeekContainsDate: 4 })}周`,
    isCurrent: weeksFromNow === 0,
  };
}

/** "03.03~03.09" */
export function getCurrentWeekFormat(date: DateInput): string {
  const day = toDate(date);
  return [startOfWeekWithLocal(day), endOfWeekWithLocal(day)].map((end) => format(end, 'MM.dd')).join('~');
}
