// How every task operation names its task: a stored one by its id, an occurrence by its rule and day.
import type { DateInput } from '#core/dates/day.ts';
import { dayText } from '#core/dates/taskDay.ts';

export interface StoredTaskRef {
  id: string;
}

/** The occurrence of the rule on that local day, whether it is stored yet or not. */
export interface OccurrenceRef {
  recurringTaskId: string;
  /** "YYYY-MM-DD" */
  date: string;
}

export type TaskRef = StoredTaskRef | OccurrenceRef;

/** What a list shows: a live task, its plain copy or a virtual occurrence. */
export interface TaskRow {
  readonly _id: string;
  readonly isVirtual?: boolean;
  readonly recurringTaskId?: string | null;
  readonly time?: DateInput | null;
  readonly dateOnly?: string | null;
}

export const isVirtualRef = (ref: TaskRef): ref is OccurrenceRef => 'recurringTaskId' in ref;

export function toTaskRef(row: TaskRow): TaskRef {
  if (!row.isVirtual) return { id: row._id };
  return {
    recurringTaskId: row.recurringTaskId ?? '',
    date: dayText(row.time, row.dateOnly) ?? '',
  };
}
