// The order in which the diary list shows its entries: the latest first, month by month.
import type { Diary } from '#core/schema/Diary.ts';
import { dayOf } from '#diary/diaryEntries.ts';
import { isWritten } from '#diary/useWaitingDiaries.ts';

export interface MonthRow {
  /** "YYYY-MM" */
  readonly month: string;
  /** How many entries it has. */
  count: number;
}

export interface EntryRow {
  readonly diary: Diary;
  /** "YYYY-MM-DD" */
  readonly day: string;
}

export type DiaryRow = MonthRow | EntryRow;

export const isMonthRow = (row: DiaryRow): row is MonthRow => 'month' in row;

/** Each month stands before its entries. Entries without text and pictures have no row. `waiting`: of `useWaitingDiaries`. */
export function groupDiariesByMonth(diaries: Iterable<Diary>, waiting: string): DiaryRow[] {
  const written = [...diaries].filter((diary) => isWritten(diary, waiting));
  const entries = written.map((diary) => ({ diary, day: dayOf(diary) }));
  entries.sort((a, b) => (a.day === b.day ? 0 : a.day < b.day ? 1 : -1));
  const rows: DiaryRow[] = [];
  let last: MonthRow | undefined;
  for (const entry of entries) {
    const month = entry.day.slice(0, 7);
    if (last?.month !== month) rows.push((last = { month, count: 0 }));
    last.count += 1;
    rows.push(entry);
  }
  return rows;
}
