/*
 * Checks the path of a drag in a sectioned list: from the finger's height to a row, from that row
 * to a permitted slot, and from the slot to its place in a list that has changed meanwhile. Short
 * strings stand for whole lists and are laid out by the same code that makes drag positions. The
 * stepping rows are tested apart, with random moves on plain objects.
 */
import { expect, test } from 'vitest';
import { TASK_HEADER_FINISHED, TASK_HEADER_ISABANDONED } from '#tasks/order/sectionIds.ts';
import { indexAtContentY } from '#tasklist/drag/DragPosition.ts';
import { findDropIn } from '#tasklist/drag/dropSlot.ts';
import { makePositionListFromSection } from '#tasklist/drag/makePositionList.ts';
import { makePositionInfoFromTask } from '#tasklist/drag/positionInfo.ts';
import { SteppingRows } from '#tasklist/drag/SteppingRows.ts';
import { dropIndexAtContentY, snapDropIndex } from './sectionSlots.ts';

/**
 * The drop rules know these two headers by their key, so F and G need the real ids; other capitals
 * are their own key.
 */
const sectionIds: Record<string, string> = { F: TASK_HEADER_FINISHED, G: TASK_HEADER_ISABANDONED };

/** Section names in capitals, open tasks in small letters, finished ones as digits. */
function layOut(rows: string) {
  // Splits before each capital: "AabB12C3" gives A with a and b, B with 1 and 2, C with 3. Headers
  // count as rows, so B has index 3 and task 2 has index 5.
  const list = rows.split(/(?=[A-Z])/).map(([key = '', ...names]) => ({
    key: sectionIds[key] ?? key,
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

// The task comes from index 1. From index 5 the search passes 5 and 4, both finished, and stops at
// header 3. In "A12b" nothing above index 1 may be taken, so it turns downwards and finds b at 3.
test.each([
  ['an open task', 'AabB12C3', 2, 2],
  ['the first header', 'AabB12C3', 0, 1],
  ['a finished task: the header above', 'AabB12C3', 5, 3],
  ['the last finished task', 'AabB12C3', 7, 6],
  ['finished tasks at the top: the next that may', 'A12b', 1, 3],
])('a finger on %s', (_, rows, index, slot) => expect(snapDropIndex(layOut(rows), index, 1)).toBe(slot));

test.each([
  ['below the last open task', 127, 2],
  ['on the upper half of the finished ones', 148, 2],
  ['on their lower half', 150, 3],
  ['on the lower half of those given up', 186, 4],
  ['below the list', 199, 2],
])('a finger %s', (_, y, slot) => expect(dropIndexAtContentY(layOut('AabFG'), y, 1)).toBe(slot));

test('500 random drags: the rows in sight leave room where the task will stand', () => {
  // A fixed seed gives the same drags in each run, so a failure can be repeated.
  let seed = 7;
  const random = (below: number) => (seed = (seed * 48_271) % 2_147_483_647) % below;
  for (let run = 0; run < 500; run += 1) {
    const rows = Array.from({ length: 3 + random(12) }, () => ({ style: { transform: '' } }) as HTMLElement);
    const stepping = new SteppingRows();
    const appear = (row: HTMLElement, index: number) => stepping.register(row, index);
    // Some rows appear only when the list has scrolled.
    const early = random(rows.length);
    rows.slice(0, early).forEach(appear);
    // Index 0 is the first header: it is neither lifted nor a target.
    const from = 1 + random(rows.length - 1);
    stepping.lift(from, 50);
    stepping.moveTo(1 + random(rows.length - 1));
    rows.slice(early).forEach((row, index) => appear(row, early + index));
    stepping.moveTo(1 + random(rows.length - 1));
    // A row's visible top is its resting place plus its shift; an empty transform counts as 0.
    const shown = rows
      .map(({ style }, index) => ({
        index,
        top: index * 50 + Number(/(-?\d+)px/.exec(style.transform)?.[1] ?? 0),
      }))
      .filter(({ index }) => index !== from)
      .sort((a, b) => a.top - b.top);
    const { to } = stepping.drop();
    // `to` counts after the removal: with four rows, from 1 to 3 gives 0, 2, 3, 1.
    const order = rows
      .map((_, index) => index)
      .toSpliced(from, 1)
      .toSpliced(to, 0, from);
    expect(shown.toSpliced(to, 0, { index: from, top: to * 50 })).toEqual(
      order.map((index, place) => ({ index, top: place * 50 })),
    );
  }
});

// A target is found again by its row, not its index. Moving down, the task lands behind it; moving
// up, before it. In "Adabc" d already stands above b, so it goes to 2, right before b.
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
