// Puts the versions of the change log into rows, and the rows into years.
import { toDate } from '#core/dates/day.ts';
import { isImportantUpdate } from '#core/versions.ts';
import type { ChangeLogEntry } from './versionCalls.ts';

/** One version, or a run of unimportant ones. Newest first, never empty. */
export type LogRow = readonly ChangeLogEntry[];

interface YearSection {
  /** Empty for versions without a date. */
  year: string;
  rows: LogRow[];
}

export function groupLog(entries: readonly ChangeLogEntry[]): LogRow[] {
  const rows: ChangeLogEntry[][] = [];
  let run: ChangeLogEntry[] | null = null;
  for (const entry of entries) {
    if (isImportantUpdate(entry.importance)) {
      rows.push([entry]);
      run = null;
    } else if (run) run.push(entry);
    else rows.push((run = [entry]));
  }
  return rows;
}

/** A row stands in the year of its newest version. */
export function groupByYear(rows: readonly LogRow[]): YearSection[] {
  const sections: YearSection[] = [];
  for (const row of rows) {
    const { publishedAt } = row[0]!;
    const year = publishedAt ? String(toDate(publishedAt).getFullYear()) : '';
    const last = sections.at(-1);
    if (last?.year === year) last.rows.push(row);
    else sections.push({ year, rows: [row] });
  }
  return sections;
}
