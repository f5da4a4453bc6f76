/*
 * Checks how layoutNoteCover divides a card between text, cover and review, from a low narrow card
 * to a high roomy one. Each row gives a card and the exact layout expected of it.
 */
import { expect, test } from 'vitest';
import { layoutNoteCover } from './layoutNoteCover.ts';

const narrow = { width: 160, textLine: 16, aiLine: 17, isRoomy: false };
const wide = { width: 300, textLine: 20, aiLine: 21, isRoomy: true };

// In the first row two lines leave 120 - 46 - 32 = 42 for the cover, under the least of 56. With
// one line it gets 58, and is 58 × 3 / 2 = 87 wide. In the last row the room left under four lines
// of text raises the review from two lines to four.
test.each([
  // Two lines of text would leave the pictures too low.
  { card: { ...narrow, height: 120, hasAi: false }, cover: [87, 58], contentLines: 1, aiLines: 0 },
  { card: { ...narrow, height: 200, hasAi: true }, cover: [114, 76], contentLines: 2, aiLines: 2 },
  { card: { ...wide, height: 340, hasAi: true }, cover: [220, 147], contentLines: 4, aiLines: 2 },
  { card: { ...wide, height: 400, hasAi: true }, cover: [220, 147], contentLines: 4, aiLines: 4 },
])('$card.width × $card.height', ({ card, cover: [width, height], contentLines, aiLines }) => {
  expect(layoutNoteCover(card)).toEqual({ cover: { width, height }, contentLines, aiLines });
});
