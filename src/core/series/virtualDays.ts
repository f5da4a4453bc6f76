// On which days a series shows an occurrence that is not stored: those of its rule that nothing marks as stored or deleted.
// The server counts a week's tasks by it, as the devices do.
import { type DateInput, formatDateToYMD, toDate } from '#core/dates/day.ts';
import { localDayOf } from './generatedDay.ts';
import type { Series } from './readSeries.ts';

interface RuleWithDayLists {
  version?: number | null;
  ignoreDate?: readonly DateInput[];
}

/** Takes the marked days of the rule and answers for local days, each given as its text and its midnight. */
export function virtualDays(
  { version, ignoreDate = [] }: RuleWithDayLists,
  { dayShift, fallsOn }: Series,
): (marked?: ReadonlySet<string>) => (day: string, date: Date) => boolean {
  // Rules before version 2 keep lists of their own.
  const ignored = version === 2 ? [] : ignoreDate.map((date) => formatDateToYMD(toDate(date)));
  return (marked = new Set()) => {
    const hidden =
      dayShift === 0
        ? marked
        : new Set(Array.from(marked, (day) => formatDateToYMD(localDayOf(day, dayShift))));
    return (day, date) => !hidden.has(day) && fallsOn(date) && !ignored.includes(day);
  };
}
