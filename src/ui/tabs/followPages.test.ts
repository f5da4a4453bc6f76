/*
 * Checks mark and scroll over a bar 100 wide, with the default mark of 16.
 */
import { expect, test } from 'vitest';
import { followPages } from './followPages.ts';

const tabs = [
  { left: 16, width: 40 },
  { left: 68, width: 60 },
  { left: 140, width: 40 },
];

// At 0.5 the middle is 36 + (98 - 36) * 0.5 = 67, so the mark starts at 59 and the scroll is 17.
test.each([
  ['on the first tab', 0, { underline: 28, scroll: 0 }],
  ['still on the first tab while the pages swing past it', -0.01, { underline: 28, scroll: 0 }],
  ['half-way to the second', 0.5, { underline: 59, scroll: 17 }],
  ['just before the second, without a jump', 0.999, { underline: 90, scroll: 48 }],
  ['on the last', 2, { underline: 152, scroll: 110 }],
])('the mark stands %s', (_, ratio, expected) => {
  const { underline, scroll } = followPages(ratio, tabs, 100);
  expect({ underline: Math.round(underline), scroll: Math.round(scroll) }).toEqual(expected);
});
