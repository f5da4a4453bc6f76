// What the timeline says beside a week of the months that it touches. The weeks stand from the newest down, so a month ends above
// its beginning.
import { isLastDayOfMonth } from '#core/dates/repeat/compareDays.ts';

export interface MonthMark {
  /** "3月", or empty. */
  month: string;
  /** Of the month that it says. */
  year: number;
  /** In smaller type: the week itself touches no end of the month. */
  isQuiet: boolean;
  position: 'top' | 'middle' | 'bottom';
  /** A dot where a month ends or begins with the week, a ring where it does so within it. */
  marker: 'dot' | 'ring' | null;
}

export function readMonths(
  [first, last]: readonly [Date, Date],
  { isFirst, isEnd }: { isFirst: boolean; isEnd: boolean },
): MonthMark {
  const label = { month: `${last.getMonth() + 1}月`, year: last.getFullYear() };
  if (first.getMonth() !== last.getMonth())
    return { ...label, isQuiet: false, position: 'middle', marker: 'ring' };
  if (first.getDate() === 1) return { ...label, isQuiet: false, position: 'bottom', marker: 'dot' };
  if (isLastDayOfMonth(last)) return { ...label, isQuiet: false, position: 'top', marker: 'dot' };
  if (isFirst) return { ...label, isQuiet: true, position: 'top', marker: null };
  if (isEnd) return { ...label, isQuiet: true, position: 'bottom', marker: null };
  return { ...label, month: '', isQuiet: true, position: 'middle', marker: null };
}
