/*
 * Checks that a detent's height is held down by the owner's limit and the free room, with 40
 * pixels more kept back for "auto".
 */
import { expect, test } from 'vitest';
import { heightOfDetent, type Detent } from './detent.ts';

// With the window fixed at 800, 0.9 asks for 720 and gets the 500 that are free.
test.each<[Detent, content: number, available: number, allowed: number, height: number]>([
  ['auto', 300, 800, Infinity, 300],
  ['auto', 900, 800, Infinity, 760],
  ['auto', 900, 800, 640, 640],
  ['auto', 900, 500, 640, 460],
  [0.5, 900, 800, Infinity, 400],
  [0.9, 100, 500, Infinity, 500],
  [280, 900, 800, 200, 200],
])('%s with content of %i, %i free and %d allowed', (detent, contentHeight, available, allowed, height) => {
  expect(heightOfDetent(detent, { contentHeight, windowHeight: 800, available, allowed })).toBe(height);
});
