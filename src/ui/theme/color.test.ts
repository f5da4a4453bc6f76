/*
 * Accepted digits keep their case and alpha and gain a missing "#"; an address is refused even
 * behind a valid colour.
 */
import { expect, test } from 'vitest';
import { toCssColor } from './color.ts';

test.each([
  ['#FAEBD7', '#FAEBD7'],
  ['faebd780', '#faebd780'],
  ['#fff', '#fff'],
  ['url(//elsewhere.example/1.png)', undefined],
  ['#FAEBD7, url(//elsewhere.example/1.png)', undefined],
  [null, undefined],
])('%s, which somebody else may have written, is drawn as %s', (text, color) => {
  expect(toCssColor(text)).toBe(color);
});
