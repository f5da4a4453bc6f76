// The day that an occurrence is generated for, in the calendar of its series: a timed series keeps the days of the zone
// that it was made in. Together with the rule it names the occurrence, alike on all devices, wherever they are.
import {
  dateFromDateOnly,
  type DateInput,
  formatDateToYMD,
  knownDay,
  moveDays,
  toDate,
} from '#core/dates/day.ts';
import { getAdjustedRepeatInfo } from '#core/dates/repeat/repeatInfo.ts';
import type { SeriesRule } from './readSeries.ts';

/** Of a `RecurringTaskDateRecord`. */
export interface DayMark {
  date: DateInput;
  dateOnly?: string | null;
  derivedTime?: DateInput | null;
  generatedDateOnly?: string | null;
}

/** Days that the series lies later on this device than in its own zone. */
export const dayShiftOf = (rule: SeriesRule): number => getAdjustedRepeatInfo(rule)._dayShift ?? 0;

export const generatedDay = (date: Date, dayShift: number): string =>
  formatDateToYMD(dayShift === 0 ? date : moveDays(date, -dayShift));

/** The local day on which the occurrence of that day falls here. */
export const localDayOf = (day: string, dayShift: number): Date => moveDays(dateFromDateOnly(day), dayShift);

/** So long after midnight it is the same day in London as where that midnight was, from Hawaii to New Zealand. */
const HOURS_TO_ALL = 13;

/** The day whose midnight the date was, in whatever zone. */
export const dayOfMidnight = (midnight: Date): string =>
  new Date(midnight.getTime() + HOURS_TO_ALL * 3_600_000).toISOString().slice(0, 'YYYY-MM-DD'.length);

/**
 * What names the mark of a day, beside its rule. A device that takes the series elsewhere removes the mark that the day was stored, for
 * good: one that it was deleted, made by somebody else meanwhile, must not go with it.
 */
export const markName = (type: string, day: string): string => (type === 'delete' ? `${day} delete` : day);

/** The day that the record marks, in the calendar of its series. Older records have no text for it. */
export const markedDay = (mark: DayMark): string =>
  knownDay(mark.generatedDateOnly) ??
  knownDay(mark.dateOnly) ??
  formatDateToYMD(toDate(mark.derivedTime ?? mark.date));
