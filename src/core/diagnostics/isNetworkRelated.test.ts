import { expect, test } from 'vitest';
import { isNetworkRelated } from './isNetworkRelated.ts';

test.each([
  [{ isNetworkError: true }, true],
  [{ success: false, errCode: 'E_0001' }, true],
  [new TypeError('Failed to fetch'), true],
  [new DOMException('The operation timed out.', 'TimeoutError'), true],
  [new Error('connect ECONNREFUSED'), true],
  [new DOMException('', 'Abort'), true],
  [new Error('the aborter is missing'), false],
  [{ errCode: 'E_GUEST_AUTH' }, false],
  [null, false],
])('%o: %s', (value, expected) => {
  expect(isNetworkRelated(value)).toBe(expected);
});
