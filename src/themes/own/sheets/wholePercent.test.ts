/*
 * Checks that whole per cents from 0 to 100 survive being stored as shares and read back.
 */
import { expect, test } from 'vitest';
import { wholePercent } from './wholePercent.ts';

test('an opacity that nobody touches stays the same', () => {
  const stored = Array.from({ length: 101 }, (_, percent) => percent);
  expect(stored.map((percent) => wholePercent(percent / 100))).toEqual(stored);
  // 29.9 per cent loses its fraction and isn't rounded up to 30.
  expect(wholePercent(0.299)).toBe(29);
});
