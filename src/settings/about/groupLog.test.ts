/*
 * Checks groupLog and groupByYear as one chain. Entries go in newest first, and each section comes
 * out as its year followed by one string per row, with the row's versions joined by spaces.
 */
import { expect, test } from 'vitest';
import { groupByYear, groupLog } from './groupLog.ts';

test('runs of small versions are one row, in the year of their newest', () => {
  const versions: [version: string, importance: number, publishedAt?: string][] = [
    ['2.1.3', 1, '2027-01-05'],
    ['2.1.2', 1, '2026-12-20'],
    ['2.1.0', 2, '2026-12-01'],
    ['2.0.9', 1, '2026-11-01'],
    ['2.0.0', 3],
  ];
  const entries = versions.map(([version, importance, publishedAt]) => ({
    version,
    importance,
    publishedAt,
  }));
  const sections = groupByYear(groupLog(entries)).map(({ year, rows }) => [
    year,
    ...rows.map((row) => row.map(({ version }) => version).join(' ')),
  ]);
  // 2.1.2 dates from 2026 but shares the row of 2.1.3, so it counts to 2027. The important 2.1.0
  // ends that run, and 2.0.0 has no date and so no year.
  expect(sections).toEqual([
    ['2027', '2.1.3 2.1.2'],
    ['2026', '2.1.0', '2.0.9'],
    ['', '2.0.0'],
  ]);
});
