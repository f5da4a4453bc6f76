// The first day of the week as date-fns and our own week arithmetic read it. Only the week-start store changes it.
import { setDefaultOptions } from 'date-fns/setDefaultOptions';
import { zhCN } from 'date-fns/locale/zh-CN';

/** A weekday number. */
export type WeekStartDay = 0 | 1 | 6;

export const MONDAY = 1;

let weekStart: WeekStartDay = MONDAY;

export const getWeekStart = (): WeekStartDay => weekStart;

/** Every date-fns call without options of its own follows: Chinese names, weeks from the given day. */
export function applyLocale(day: WeekStartDay): void {
  weekStart = day;
  const locale = { ...zhCN, options: { ...zhCN.options, weekStartsOn: day } };
  setDefaultOptions({ weekStartsOn: day, locale });
}

applyLocale(MONDAY);
