// A repeat needs a first day, and an end that doesn't lie before it.
import { formatDateToYMD, toDate, type DateInput } from '#core/dates/day.ts';
import { END_BEFORE_START, REPEAT_REQUIRES_TIME, type TaskFailure } from '#tasks/TaskResult.ts';

type Day = DateInput | null | undefined;

/** null when there is nothing against it. */
export function refuseRepeat(repeat: number, first: Day, last: Day): TaskFailure | null {
  if (!repeat) return null;
  if (!first) return REPEAT_REQUIRES_TIME;
  return last && dayOf(last) < dayOf(first) ? END_BEFORE_START : null;
}

const dayOf = (date: DateInput) => formatDateToYMD(toDate(date));
