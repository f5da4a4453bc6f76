/*
 * Checks the geometry and the motion together, mostly with a picture of 3000 by 4000 that covers a
 * square frame of 342. Each test starts with a new motion and a limit count of zero. Gestures are
 * plain calls, and the springs run out when a test advances the fake clock. Values are read as
 * shown, with what gives, or through getPlace, which clamps them.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { stubFrames } from '#platform/screen/testing/stubFrames.ts';
import { coverFrame, fitFrame, getSourceRect, resizeImage } from './geometry.ts';
import { PictureMotion } from './PictureMotion.ts';

const PICTURE = { width: 3000, height: 4000 };
const FRAME = { width: 342, height: 342 };
/** Of the picture's pixels to the screen's at zoom 1. */
const BASE_SCALE = 0.114;

let limits: number;
let motion: PictureMotion;

beforeEach(() => {
  stubFrames();
  limits = 0;
  motion = new PictureMotion(coverFrame(PICTURE, FRAME), FRAME, () => (limits += 1));
});
afterEach(() => {
  vi.useRealTimers();
  vi.unstubAllGlobals();
});

const move = (dx: number, dy: number) => motion.move({ dx, dy, scaleBy: 1 });
const zoom = (scaleBy: number) => motion.move({ dx: 0, dy: 0, scaleBy });
const rest = () => vi.advanceTimersByTime(3000);

// At 0.4 the full width would need a height of 855, more than 671, so the height decides: 671 ×
// 0.4 = 268.4.
test.each([
  [1, { width: 342, height: 342 }],
  [1.6, { width: 342, height: 213.75 }],
  [0.4, { width: 268.4, height: 671 }],
])('the frame of shape %s is as large as the area allows', (aspectRatio, expected) => {
  const frame = fitFrame({ width: 342, height: 671 }, aspectRatio);
  expect(frame.width).toBeCloseTo(expected.width);
  expect(frame.height).toBeCloseTo(expected.height);
});

test.each([
  ['at rest', () => {}, [0, 500, 3000]],
  ['moved to its edge and beyond', () => move(0, 90), [0, 0, 3000]],
  ['zoomed twice', () => zoom(2), [750, 1250, 1500]],
  [
    'zoomed twice, then moved',
    () => {
      zoom(2);
      move(100, -50);
    },
    [750 - 50 / BASE_SCALE, 1250 + 25 / BASE_SCALE, 1500],
  ],
])('what lies under the frame: %s', (_, act, [x, y, side]) => {
  act();
  // At zoom 1 the picture is 342 by 456 and can move 57 down; the 90 asked for are cut to that,
  // and 57 / 0.114 takes 500 off y.
  const rect = getSourceRect(PICTURE, FRAME, motion.getPlace());
  expect(rect.x).toBeCloseTo(x!);
  expect(rect.y).toBeCloseTo(y!);
  expect([rect.width, rect.height].map(Math.round)).toEqual([side, side]);
});

test('it gives beyond its bounds, says so once, and springs back', () => {
  move(30, 120);
  expect(motion.x.get()).toBe(0);
  expect(motion.y.get()).toBeGreaterThan(57);
  expect(motion.y.get()).toBeLessThan(120);
  motion.release();
  rest();
  expect(motion.y.get()).toBeCloseTo(57);

  zoom(5);
  // Beyond 4 the zoom gives by a logarithm: 4 + ln(1 + 4 × 1) / 4.
  expect(motion.scale.get()).toBeCloseTo(4.4024, 4);
  zoom(1.1);
  expect(limits).toBe(1);
  // At 2.75 the zoom is within its limits again, so leaving them at 0.275 counts anew.
  zoom(0.5);
  zoom(0.1);
  expect(limits).toBe(2);
  expect(motion.x.get()).toBe(0);
  motion.release();
  rest();
  expect(motion.scale.get()).toBe(1);
});

test('what lies between two fingers stays there while they zoom', () => {
  const about = { x: 60, y: -40 };
  motion.move({ dx: 0, dy: 0, scaleBy: 2, about });
  expect([motion.x.get(), motion.y.get()]).toEqual([-60, 40]);
  motion.zoomTo(1, about);
  rest();
  expect(motion.getPlace()).toEqual({ x: 0, y: 0, scale: 1 });
});

// The screenshot is 18.468 wide at zoom 1, so it takes a zoom of about 18.5 to fill the frame.
test.each([
  ['a photo', PICTURE, 1026],
  ['a long screenshot', { width: 1080, height: 20_000 }, 342],
  ['a panorama', { width: 16_000, height: 2000 }, 2736],
])('%s can be zoomed to four times its size, and to fill the frame', (_, picture, width) => {
  const shown = resizeImage(picture, FRAME);
  motion = new PictureMotion(shown, FRAME);
  motion.zoomTo(100, { x: 0, y: 0 });
  rest();
  expect(shown.width * motion.getPlace().scale).toBeCloseTo(width);
});
