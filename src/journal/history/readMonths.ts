// What the timeline says beside a week of the months that it touches. The weeks stand from the newest down, so a month ends above
// its beginning.
import { isLastDayOfMonth } from '#core/dates/repeat/compareDays.ts';

interface MonthMark {
  /** "3月", or empty. */
  month: string;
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
  if (first.getMonth() !== last.getMonth())
    return { month: nameOf(last.getMonth()), isQuiet: false, position: 'middle', marker: 'ring' };
  const month = nameOf(first.getMonth());
  if (first.getDate() === 1) return { month, isQuiet: false, position: 'bottom', marker: 'dot' };
  if (isLastDayOfMonth(last)) return { month, isQuiet: false, position: 'top', marker: 'dot' };
  if (isFirst)
    return { month: nameOf((first.getMonth() + 1) % 12), isQuiet: true, position: 'top', marker: null };
  if (isEnd) return { month, isQuiet: true, position: 'bottom', marker: null };
  return { month: '', isQuiet: true, position: 'middle', marker: null };
}

const nameOf = (month: number) => `${month + 1}月`;
