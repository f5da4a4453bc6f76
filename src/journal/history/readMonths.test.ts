/*
 * Checks the month, position, marker and year that readMonths gives a week, with the pair of dates
 * coming from getMonthsFromWeekOfStart as in the history. Rows without flags stand for weeks in
 * the middle of the list.
 */
import { expect, test } from 'vitest';
import { getMonthsFromWeekOfStart } from '#core/dates/week.ts';
import { readMonths } from './readMonths.ts';

// The week of 2025-08-25 ends on 31 August, so it gets a dot at the top; that of 2025-09-29 runs
// into October and gets a ring and the later month.
test.each([
  { start: '2025-09-29', mark: '10月 middle ring' },
  { start: '2025-09-01', mark: '9月 bottom dot' },
  { start: '2025-08-25', mark: '8月 top dot' },
  { start: '2025-03-10', mark: ' middle null' },
  { start: '2025-03-10', isEnd: true, mark: '3月 bottom null' },
  // A single one is both.
  { start: '2025-03-10', isFirst: true, isEnd: true, mark: '3月 top null' },
  { start: '2025-12-08', isFirst: true, mark: '12月 top null' },
  { start: '2025-12-29', mark: '1月 middle ring', year: 2026 },
])(
  'beside the week of $start stands "$mark"',
  ({ start, isFirst = false, isEnd = false, mark, year = 2025 }) => {
    const found = readMonths(getMonthsFromWeekOfStart(start), { isFirst, isEnd });
    // A missing month leaves a space at the start, and a missing marker reads "null".
    expect(`${found.month} ${found.position} ${found.marker}`).toBe(mark);
    expect(found.year).toBe(year);
  },
);
