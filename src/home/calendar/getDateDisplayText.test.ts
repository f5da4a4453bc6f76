/*
 * Checks the text and the festival flag on sample days: festivals, a shortened name, a solar term,
 * plain lunar days, and months' first days, one in a leap month.
 */
import { expect, test } from 'vitest';
import { getDateDisplayText } from './getDateDisplayText.ts';

test.each([
  ['2026-03-03', '元宵节', true],
  ['2026-03-05', '惊蛰', false],
  ['2026-03-08', '妇女节', true],
  ['2026-03-11', '廿三', false],
  ['2026-03-15', '廿七', false],
  ['2026-03-19', '二月', false],
  ['2026-03-20', '龙头节', true],
  ['2026-02-17', '春节', true],
  ['2026-10-31', '万圣夜', true],
  ['2025-07-25', '闰六月', false],
])('%s shows %s', (day, text, isFestival) => expect(getDateDisplayText(day)).toEqual({ text, isFestival }));
