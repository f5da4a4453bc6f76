/*
 * Checks the sizes that `shrink` gives under the pixel limit of `KEPT_COPY`.
 */
import { expect, test } from 'vitest';
import { KEPT_COPY, shrink } from './pictureCopy.ts';

// The line has only 600,000 pixels, so its length decides: 10 × 32,000 / 60,000 is 5.33, rounded
// up to 6.
test.each([
  ['a photo', { width: 4032, height: 3024 }, { width: 1600, height: 1200 }],
  [
    'a long screenshot, whose text stays readable',
    { width: 1080, height: 20_000 },
    { width: 322, height: 5963 },
  ],
  ['a line, which no canvas could hold', { width: 10, height: 60_000 }, { width: 6, height: 32_000 }],
  ['a small one', { width: 1, height: 1 }, { width: 1, height: 1 }],
])('what a device keeps of %s', (_, picture, kept) => {
  expect(shrink(picture, KEPT_COPY.mostPixels)).toEqual(kept);
});
