import { expect, test } from 'vitest';
import { ShiftingRows } from '#platform/screen/ShiftingRows.ts';
import { makePositionListFromSection } from '../drag/makePositionList.ts';
import { makePositionInfoFromTask } from '../drag/positionInfo.ts';
import { findDropIn, indexAtContentY, snapDropIndex } from './sectionSlots.ts';
import { moveToSlot, spreadRows } from './TaskDrag.ts';

/** Section names in capitals, open tasks in small letters, finished ones as digits. */
function layOut(rows: string) {
  const list = rows.split(/(?=[A-Z])/).map(([key = '', ...names]) => ({
    key,
    data: names.map((name) => ({ _id: name, status: /\d/.test(name) ? 2 : 1 })),
  }));
  return makePositionListFromSection({ list, initTop: 0, getInfo: makePositionInfoFromTask }).positionList;
}

test('each row takes the finger on itself and on the gap above it', () => {
  const positions = layOut('AabB');
  const places = [-50, 25, 26, 75, 76, 125, 126, 900];
  expect(places.map((y) => indexAtContentY(positions, y))).toEqual([0, 0, 1, 1, 2, 2, 3, 3]);
  expect(indexAtContentY([], 10)).toBe(0);
});

test.each([
  ['an open task', 'AabB12C3', 2, 2],
  ['the first header', 'AabB12C3', 0, 1],
  ['a finished task: the header above', 'AabB12C3', 5, 3],
  ['the last finished task', 'AabB12C3', 7, 6],
  ['finished tasks at the top: the next that may', 'A12b', 1, 3],
])('a finger on %s', (_, rows, index, slot) => expect(snapDropIndex(layOut(rows), index, 1)).toBe(slot));

test('the rows make room for exactly the slot', () => {
  const positions = layOut('AabBcC');
  const rows = new ShiftingRows();
  for (const from of [1, 2, 4]) {
    rows.lift(spreadRows(positions, from), from);
    const slots = [5, 1, from, 3, 2, 4, 1, 5];
    expect(
      slots.map((slot) => {
        moveToSlot(rows, slot);
        return rows.slot;
      }),
    ).toEqual(slots);
  }
});

test.each([
  ['unchanged', 'Aabcd', { from: 1, to: 3 }, 'Aabcd', { from: 1, to: 3 }],
  ['with a new row above', 'Aabcd', { from: 1, to: 3 }, 'Axabcd', { from: 2, to: 4 }],
  ['with the task already below its target', 'Aabcd', { from: 1, to: 3 }, 'Abcad', { from: 3, to: 3 }],
  [
    'with the task above a target that it was to pass upwards',
    'Aabcd',
    { from: 4, to: 2 },
    'Adabc',
    { from: 1, to: 2 },
  ],
  ['without the task', 'Aabcd', { from: 1, to: 3 }, 'Abcd', null],
  ['without the target', 'Aabcd', { from: 1, to: 3 }, 'Aabd', null],
])('a drop in a list that a sync left %s', (_, before, drop, after, expected) =>
  expect(findDropIn(layOut(after), layOut(before), drop)).toEqual(expected),
);
