/*
 * Checks the random sky only by what holds for each draw, and the opacity with fixed star values.
 */
import { expect, test } from 'vitest';
import { createStarSeeds, starOpacity } from './Sky.ts';

test('a sky without a size has no stars; else each lies in it, and every twelfth glows', () => {
  expect(createStarSeeds(0, 844)).toEqual([]);
  const stars = createStarSeeds(390, 844);
  expect(stars).toHaveLength(56);
  expect(stars.filter(({ x, y }) => x < 0 || x > 390 || y < 0 || y > 844)).toEqual([]);
  expect(stars.flatMap(({ glow }, index) => (glow ? [index] : []))).toEqual([0, 12, 24, 36, 48]);
});

test('a star is dark until its turn, then twinkles, and may go out for a moment', () => {
  const star = { ...createStarSeeds(390, 844)[1]!, igniteAt: 0.5, twinklePhase: 0 };
  const steady = { ...star, baseOpacity: 0.4, twinkleAmp: 0 };
  // Lighting up takes 0.14 of the reveal: at 0.57 it is (0.57 - 0.5) / 0.14 = half done, giving
  // 0.2 of 0.4.
  expect([0, 0.5, 0.57, 0.64, 1].map((reveal) => starOpacity(steady, reveal, 0))).toEqual([
    0,
    0,
    expect.closeTo(0.2),
    expect.closeTo(0.4),
    0.4,
  ]);
  // The sine is -1 here: 0.12 - 0.26 is below zero and is held at 0.
  const flickering = { ...star, baseOpacity: 0.12, twinkleAmp: 0.26, twinklePhase: -Math.PI / 2 };
  expect(starOpacity(flickering, 1, 0)).toBe(0);
});
