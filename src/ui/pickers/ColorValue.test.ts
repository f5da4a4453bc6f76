/*
 * Pins down that a colour's text survives the trip through HSV and back, which steps a subscriber
 * hears of, and contrast ratios with two decimals.
 */
import { expect, test, vi } from 'vitest';
import { ColorValue } from './ColorValue.ts';
import { contrastRatioFromHsv } from './hsv.ts';

test.each(['#FAEBD7', '#2e7d6b', '#000000', '#808080', '#FFFFFF80'])(
  '%s is read and written alike',
  (text) => {
    expect(new ColorValue(text).current()).toBe(text.toUpperCase());
  },
);

test('a grey keeps its hue, black its saturation too, and every step is told', () => {
  const color = new ColorValue('#0000FF');
  const steps = vi.fn();
  color.subscribe(steps);
  color.moveTo('#808080');
  color.set({ s: 100 });
  color.moveTo('#000');
  // Hue 240 and saturation 100 have outlived black, so full brightness gives blue again; 0.5 * 255
  // rounds to 128, which is 80 in hex.
  color.set({ v: 100, a: 0.5 });
  // Unreadable, so it sends no step: five calls, four texts.
  color.moveTo('蓝色');
  expect(steps.mock.calls.flat()).toEqual(['#808080', '#000080', '#000000', '#0000FF80']);
});

const WHITE = { h: 0, s: 0, v: 100 };
const BLACK = { h: 0, s: 0, v: 0 };
test.each([
  [{ h: 0, s: 100, v: 100 }, 4, 5.25],
  [{ h: 240, s: 100, v: 100 }, 8.59, 2.44],
  [{ h: 360, s: 0, v: 70 }, 2.11, 9.96],
  [WHITE, 1, 21],
])('%o has its contrast to white and to black', (color, toWhite, toBlack) => {
  expect([contrastRatioFromHsv(color, WHITE), contrastRatioFromHsv(BLACK, color)]).toEqual([
    toWhite,
    toBlack,
  ]);
});
