import { expect, test } from 'vitest';
import { nextAccountName } from './TestAccountStore.ts';

test.each([
  ['Test001', 'Test002'],
  ['Test999', 'Test1000'],
  ['007', '008'],
  ['a1b22', 'a1b23'],
  ['t99999999999999999999', 't100000000000000000000'],
  ['Theme', null],
])('after %s comes %s', (name, next) => {
  expect(nextAccountName(name)).toBe(next);
});
