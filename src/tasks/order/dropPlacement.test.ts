import { expect, test } from 'vitest';
import { getDropPlacement } from './dropPlacement.ts';

const header = { type: 'header' };
const task = (data: string) => ({ type: 'task', data });
const ROWS = [header, task('a'), task('b'), { ...task('c'), isIgnore: true }, task('d'), header, task('e')];

test.each([
  { drop: 'below its header', from: 4, to: 1, groupItems: ['a', 'b'], insertIndex: 0 },
  { drop: 'below an ignored row', from: 1, to: 3, groupItems: ['b', 'd'], insertIndex: 1 },
  { drop: 'below the next header', from: 1, to: 5, groupItems: ['e'], insertIndex: 0 },
  { drop: 'past the end', from: 1, to: 99, groupItems: ['e'], insertIndex: 1 },
  { drop: 'above all headers', from: 1, to: 0, groupItems: [], insertIndex: 0 },
])('a drop $drop', ({ from, to, groupItems, insertIndex }) => {
  expect(getDropPlacement(ROWS, from, to)).toEqual({ groupItems, insertIndex });
});

test.each([
  { from: 0, to: 1 },
  { from: ROWS.length, to: 1 },
  { from: -1, to: 1 },
  { from: 1, to: -1 },
])('no placement from $from to $to', ({ from, to }) => {
  expect(getDropPlacement(ROWS, from, to)).toBeNull();
});
