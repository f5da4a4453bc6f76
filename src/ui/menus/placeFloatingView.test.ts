/*
 * Checks each position for one button in a window of 400 by 800, expecting distances from the
 * window's edges.
 */
import { expect, test } from 'vitest';
import { VKFloatingViewPosition as Position } from '#core/constants.ts';
import { placeFloatingView } from './placeFloatingView.ts';

const BUTTON = { x: 300, y: 40, width: 44, height: 44 };

// The offsets shift the button to 290–334 across and 44–88 down; right and bottom count from the
// far edges, as in 400 - 290 = 110.
test.each([
  [Position.LEFT_TOP, { right: 110, top: 44 }],
  [Position.LEFT_BOTTOM, { right: 110, bottom: 712 }],
  [Position.RIGHT_TOP, { left: 334, top: 44 }],
  [Position.RIGHT_BOTTOM, { left: 334, bottom: 712 }],
  [Position.TOP_LEFT, { left: 290, bottom: 756 }],
  [Position.TOP_RIGHT, { right: 66, bottom: 756 }],
  [Position.BOTTOM_LEFT, { left: 290, top: 88 }],
  [Position.BOTTOM_RIGHT, { right: 66, top: 88 }],
])('%s', (position, placement) => {
  const request = { from: BUTTON, position, offsetX: -10, offsetY: 4, renderContent: () => null };
  expect(placeFloatingView(request, { width: 400, height: 800 })).toEqual(placement);
});
