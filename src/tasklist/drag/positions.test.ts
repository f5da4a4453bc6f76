import { expect, test } from 'vitest';
import { ShiftingRows } from '#platform/screen/gestures/ShiftingRows.ts';
import { getCenterY, type DragPosition } from './DragPosition.ts';
import { findIndexFromPositionY, updatePositionList } from './dropSlot.ts';
import { findBarrierIndex } from './ListsDrag.ts';
import { makePositionList, makePositionListFromSection } from './makePositionList.ts';
import {
  makePositionInfoFromTask,
  makePositionInfoFromTaskCategoryDrawer,
  makeTaskUniqueId,
} from './positionInfo.ts';

const task = (_id: string, detail = '', status: number | null = 1) => ({ _id, detail, status });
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
  expect([tops(positionList), contentHeight]).toEqual([[0, 36, 86, 156], 182]);
  expect(positionList[3]).toMatchObject({ type: 'header', id: 'done', count: 3, index: 3 });
});

test('occurrences of one series have keys of their own until they are stored', () => {
  const keys = ['2025-03-10T01:00:00.000Z', '2025-03-11T01:00:00.000Z'].map((time) =>
    makeTaskUniqueId({ _id: 'a', isVirtual: true, time }),
  );
  expect(new Set([...keys, makeTaskUniqueId({ _id: 'a', time: new Date() })]).size).toBe(3);
});

const rowsOf = (...heights: number[]) =>
  makePositionList({
    list: heights.map((height, index) => ({ height, _id: String(index) })),
    initTop: 0,
    getInfo: ({ height, _id }) => ({ id: _id, key: _id, height, isIgnore: false }),
    ...layout,
  }).positionList;

/** Drags a row along centres and gives the rows as they are drawn then. */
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
  return positions.map((position, index) => {
    const shift = Number(/, (-?[\d.]+)px/.exec(styles[index]!.transform)?.[1] ?? 0);
    return { ...position, top: position.top + shift };
  });
}

test.each([
  ['up past one', 2, [75], { index: 1, top: 60 }],
  ['down past one', 1, [140], { index: 2, top: 110 }],
  ['above all', 3, [-50], { index: 0, top: 10 }],
  ['below all', 0, [900], { index: 3, top: 160 }],
  ['hardly', 1, [88], null],
])('a row dragged %s', (_, from, centres, data) => {
  const rows = rowsOf(40, 40, 40, 40);
  const shown = drag(rows, from, centres);
  expect(findIndexFromPositionY(shown, centres.at(-1)!, rows[from]!).data).toEqual(data);
});

test('a tall row dragged past a header and back lands where the gap is', () => {
  const rows = rowsOf(60, 26, 40);
  const centres = [120, 38];
  expect(findIndexFromPositionY(drag(rows, 0, centres), 38, rows[0]!).data).toEqual({ index: 1, top: 46 });
});

test('a row that was only held stays below the ignored row above it', () => {
  const rows = rowsOf(40, 40, 40).map((row, index) => ({ ...row, isIgnore: index === 1 }));
  expect(findIndexFromPositionY(rows, getCenterY(rows[2]!), rows[2]!).isSuccess).toBe(false);
});

test('500 random drags land where the screen shows the gap', () => {
  let seed = 7;
  const random = (below: number) => (seed = (seed * 48_271) % 2_147_483_647) % below;
  for (let run = 0; run < 500; run += 1) {
    const rows = rowsOf(...Array.from({ length: 2 + random(12) }, () => [26, 40, 60][random(3)]!));
    const from = random(rows.length);
    const end = rows.at(-1)!.top + 100;
    const centres = Array.from({ length: 1 + random(6) }, () => random(end) - 20);
    const shown = drag(rows, from, centres);
    const item = rows[from]!;
    const landing = findIndexFromPositionY(shown, centres.at(-1)!, item);
    const top = landing.data?.top ?? item.top;
    const after = updatePositionList(shown.map((row) => (row.key === item.key ? { ...row, top } : row)));
    // No two rows overlap, and the row is where it was said to land.
    after.slice(1).forEach((row, index) => {
      const above = after[index]!;
      expect(row.top - row.marginTop, `run ${run}`).toBe(above.top + above.height);
    });
    expect(after[landing.data?.index ?? from]!.key).toBe(item.key);
  }
});

test('a point belongs to the first frame that holds it, not to an edge', () => {
  const frames = [
    { x: 0, y: 0, width: 100, height: 100 },
    { x: 50, y: 0, width: 100, height: 100 },
  ];
  expect([60, 100, 150].map((x) => findBarrierIndex(x, 50, frames))).toEqual([0, 1, -1]);
  expect(getCenterY(rowsOf(40)[0]!)).toBe(30);
});
