import { expect, test } from 'vitest';
import { deepEqual } from '#platform/objectdb/deepEqual.ts';

test.each([
  [{ a: 1, b: { c: [1, 2] } }, { b: { c: [1, 2] }, a: 1 }, true],
  [{ a: 1, b: undefined }, { a: 1, c: undefined }, false],
  [{ a: 1 }, { a: 1, b: undefined }, false],
  [[1, 2], [2, 1], false],
  [null, {}, false],
])('%j and %j: %s', (a, b, expected) => {
  expect(deepEqual(a, b)).toBe(expected);
});
