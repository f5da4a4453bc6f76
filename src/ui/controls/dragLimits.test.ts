import { expect, test } from 'vitest';
import { dragTo, offsetAfterResize, restingX, type DragLimits } from './dragLimits.ts';

/** The add button of a pane. */
const limitsOf = (width: number, height: number): DragLimits => ({
  initFrame: { x: width - 66, y: height - 110, width: 50, height: 50 },
  safeFrame: { x: 0, y: 0, width, height },
});
const phone = limitsOf(390, 700);

test.each([
  ['goes where the finger goes', { x: -100, y: -200 }, { x: -100, y: -200 }],
  ['touches the edges', { x: 16, y: 60 }, { x: 16, y: 60 }],
  ['stays where it was beyond the right edge, and still moves up', { x: 17, y: -200 }, { x: -5, y: -200 }],
  ['stays where it was beyond the upper edge, and still moves aside', { x: -90, y: -591 }, { x: -90, y: -7 }],
])('a dragged button %s', (_, wanted, expected) => {
  expect(dragTo(phone, { x: -5, y: -7 }, wanted)).toEqual(expected);
});

test.each([
  ['right of the middle: its first column', -128, 0],
  ['in the middle: the left column', -129, 10 - 324],
])('let go %s', (_, x, expected) => {
  expect(restingX(phone, x)).toBe(expected);
});

test.each([
  ['in its first column', limitsOf(844, 330), { x: 0, y: -100 }, { x: 0, y: -100 }],
  ['in the left column', limitsOf(844, 330), { x: 10 - 324, y: -100 }, { x: 10 - 778, y: -100 }],
  ['above the new upper edge', limitsOf(844, 330), { x: 0, y: -400 }, { x: 0, y: 0 }],
])('after the phone was turned, a button %s can be reached', (_, limits, before, expected) => {
  expect(offsetAfterResize(limits, phone, before)).toEqual(expected);
});
