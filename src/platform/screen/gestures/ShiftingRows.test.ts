/*
 * Drags rows by numbers alone: no element is registered, so `moveTo` changes only the shifts from
 * which `slot` and `drop` read the landing place.
 */
import { expect, test } from 'vitest';
import { ShiftingRows, type ShiftingRow } from './ShiftingRows.ts';

const GAP = 10;

/** Rows of the given heights under each other, with a gap above each. */
function listOf(...heights: number[]): ShiftingRow[] {
  let end = 0;
  return heights.map((height, index) => {
    const top = end + GAP;
    end = top + height;
    return { key: String(index), top, height, marginTop: GAP };
  });
}
const centerOf = ({ top, height }: ShiftingRow) => top + height / 2;

test.each([
  ['down onto the last', 0, 3, 3],
  ['up onto the first', 3, 0, 0],
  ['one down', 1, 2, 2],
  ['nowhere', 2, 2, 2],
])('a row dragged %s lands there', (_, from, over, slot) => {
  const list = listOf(40, 60, 40, 60);
  const rows = new ShiftingRows();
  rows.lift(list, from);
  // The exact middle is enough to turn a row: the last one has its middle at 180 + 30 = 210.
  rows.moveTo(centerOf(list[over]!));
  expect(rows.drop()).toEqual({ from, to: slot });
});

test('a row that stepped aside returns only when the finger has gone back past its middle', () => {
  const list = listOf(40, 40, 40, 40);
  const rows = new ShiftingRows();
  rows.lift(list, 2);
  const turn = centerOf(list[1]!);
  // Row 1 steps aside at its middle, 80, and moves from 60 to 110, so it returns only at 130.
  const steps = [turn + 1, turn, turn + 49, turn + 50].map((center) => {
    rows.moveTo(center);
    return rows.slot;
  });
  expect(steps).toEqual([2, 1, 1, 2]);
});
