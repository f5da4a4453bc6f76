import { expect, test } from 'vitest';
import { getWindowClass, isExpandedClass, isWideClass } from './useWindowClass.ts';

test.each([
  [599.5, 'compact', false, false],
  [600, 'medium', true, false],
  [840, 'expanded', true, true],
  [1200, 'large', true, true],
])('a window %d wide is "%s"', (width, windowClass, isWide, isExpanded) => {
  expect(getWindowClass(width)).toBe(windowClass);
  expect([isWideClass(getWindowClass(width)), isExpandedClass(getWindowClass(width))]).toEqual([
    isWide,
    isExpanded,
  ]);
});
