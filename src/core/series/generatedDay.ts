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

/** The day that the record marks, in the calendar of its series. Older records have no text for it. */
export const markedDay = ({ date, dateOnly, derivedTime, generatedDateOnly }: DayMark): string =>
  knownDay(generatedDateOnly) ?? knownDay(dateOnly) ?? formatDateToYMD(toDate(derivedTime ?? date));
