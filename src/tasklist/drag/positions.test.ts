/*
 * Checks the geometry of dragging without a browser. Layouts are compared with tops worked out by
 * hand, and then serve as input for `ShiftingRows`, whose elements are stubs that merely hold
 * styles. The random test closes the circle: the tops on screen during a drag must equal those of
 * a fresh layout in the new order.
 */
import { expect, test } from 'vitest';
import { ShiftingRows } from '#platform/screen/gestures/ShiftingRows.ts';
import { getCenterY, type DragPosition } from './DragPosition.ts';
import { findBarrierIndex } from './ListsDrag.ts';
import { makePositionList, makePositionListFromSection } from './makePositionList.ts';
import {
  makePositionInfoFromTask,
  makePositionInfoFromTaskCategoryDrawer,
  makeTaskUniqueId,
} from './positionInfo.ts';

const task = (_id: string, detail = '', status: number | null = 1) => ({ _id, detail, status });
/**
 * With a height of 0 the content's own end decides `contentHeight`, not the window.
 */
const layout = { width: 358, containerHeight: 0 };
const tops = (positions: readonly DragPosition[]) => positions.map(({ top }) => top);

test('rows stand under each other, each below its gap', () => {
  const list = [task('a'), task('b', 'more', null), task('c', '', 2)];
  const { positionList, contentHeight } = makePositionList({
    list,
    initTop: 44,
    getInfo: makePositionInfoFromTask,
    ...layout,
  });
  // Each top is the previous end plus a gap of 10: 44 + 10 = 54, 54 + 40 + 10 = 104, 104 + 60 + 10
  // = 174. A status of null is ignored just like 2.
  expect(positionList.map(({ top, height, isIgnore }) => [top, height, isIgnore])).toEqual([
    [54, 40, false],
    [104, 60, true],
    [174, 40, true],
  ]);
  expect(contentHeight).toBe(214);
  const getInfo = makePositionInfoFromTaskCategoryDrawer;
  const flush = makePositionList({
    list,
    initTop: 0,
    marginTop: 0,
    getInfo,
    ...layout,
    containerHeight: 500,
  });
  // The rows end at 88 + 44 = 132, so the container's 500 wins.
  expect([tops(flush.positionList), flush.contentHeight]).toEqual([[0, 44, 88], 500]);
});

test('a collapsed section is its header alone, with its full count', () => {
  const list = [
    { key: 'today', data: [task('a'), task('b', 'more')] },
    { key: 'done', data: [task('c'), task('d'), task('e')], isCollapsed: true },
  ];
  const getInfo = makePositionInfoFromTask;
  const { positionList, contentHeight } = makePositionListFromSection({
    list,
    initTop: 0,
    getInfo,
    ...layout,
  });
  // The first header has no gap above it: it ends at 26 and the first row starts at 36. The second
  // header starts at 156 and ends at 182, its three rows adding nothing.
  expect([tops(positionList), contentHeight]).toEqual([[0, 36, 86, 156], 182]);
  expect(positionList[3]).toMatchObject({ type: 'header', id: 'done', count: 3, index: 3 });
});

test('occurrences of one series have keys of their own until they are stored', () => {
  const keys = ['2025-03-10T01:00:00.000Z', '2025-03-11T01:00:00.000Z'].map((time) =>
    makeTaskUniqueId({ _id: 'a', isVirtual: true, time }),
  );
  expect(new Set([...keys, makeTaskUniqueId({ _id: 'a', time: new Date() })]).size).toBe(3);
});

/**
 * The default gap applies, so four rows of 40 have their centres at 30, 80, 130 and 180.
 */
const rowsOf = (...heights: number[]) =>
  makePositionList({
    list: heights.map((height, index) => ({ height, _id: String(index) })),
    initTop: 0,
    getInfo: ({ height, _id }) => ({ id: _id, key: _id, height, isIgnore: false }),
    ...layout,
  }).positionList;

/** Drags a row along centres: where it lands, and where the screen shows the tops of all rows just before. */
function drag(positions: readonly DragPosition[], from: number, centres: readonly number[]) {
  const rows = new ShiftingRows();
  const styles = positions.map(({ key }) => {
    const style = { transform: '', transition: '' };
    const element = { style, setAttribute() {}, removeAttribute() {}, toggleAttribute() {} };
    rows.register(key, element as unknown as HTMLElement);
    return style;
  });
  rows.lift(positions, from);
  for (const centre of centres) rows.moveTo(centre);
  // Takes the vertical part of the translation; a row without a transform counts as unmoved. This
  // must be read before `drop` ends the drag.
  const shiftOf = (index: number) => Number(/, (-?[\d.]+)px/.exec(styles[index]!.transform)?.[1] ?? 0);
  const shown = positions.map(({ top }, index) => top + shiftOf(index));
  return { to: rows.drop().to, shown };
}

// In the last case the header, once passed, moves from 80 to 10 and its centre to 23. A centre of
// 38 is still below that, so the row stays at 1 although it is nearly back where it began.
test.each([
  ['up past one', [40, 40, 40, 40], 2, [75], 1],
  ['down past one', [40, 40, 40, 40], 1, [140], 2],
  ['above all', [40, 40, 40, 40], 3, [-50], 0],
  ['below all', [40, 40, 40, 40], 0, [900], 3],
  ['hardly', [40, 40, 40, 40], 1, [88], 1],
  ['past a header and back, being taller', [60, 26, 40], 0, [120, 38], 1],
])('a row dragged %s', (_, heights, from, centres, to) => {
  expect(drag(rowsOf(...heights), from, centres).to).toBe(to);
});

test('500 random drags land where the screen shows the gap', () => {
  let seed = 7;
  // A fixed seed makes the same 500 drags each time, so a failing run can be found again by its
  // number. One more call to `random` changes all that follow.
  const random = (below: number) => (seed = (seed * 48_271) % 2_147_483_647) % below;
  for (let run = 0; run < 500; run += 1) {
    const heights = Array.from({ length: 2 + random(12) }, () => [26, 40, 60][random(3)]!);
    const rows = rowsOf(...heights);
    const from = random(rows.length);
    const end = rows.at(-1)!.top + 100;
    // Reaches from 20 above the content to beyond the last row, so both ends of the list are
    // tried.
    const centres = Array.from({ length: 1 + random(6) }, () => random(end) - 20);
    const { to, shown } = drag(rows, from, centres);
    const order = heights.map((_height, index) => index).toSpliced(from, 1);
    // `to` is an index in the list without the dragged row, hence removal first.
    order.splice(to, 0, from);
    const after = rowsOf(...order.map((index) => heights[index]!));
    // The dragged row is left out, since it follows the finger and not the layout.
    const others = order.flatMap((index, place) => (index === from ? [] : [[index, after[place]!.top]]));
    expect(
      others.map(([index]) => [index, shown[index!]]),
      `run ${run}`,
    ).toEqual(others);
  }
});

test('a point belongs to the first frame that holds it, not to an edge', () => {
  const frames = [
    { x: 0, y: 0, width: 100, height: 100 },
    { x: 50, y: 0, width: 100, height: 100 },
  ];
  // 60 lies in both frames and the first wins; 100 is the edge of the first but inside the second;
  // 150 is the edge of the second.
  expect([60, 100, 150].map((x) => findBarrierIndex(x, 50, frames))).toEqual([0, 1, -1]);
  expect(getCenterY(rowsOf(40)[0]!)).toBe(30);
});
