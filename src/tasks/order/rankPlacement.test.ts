import { afterEach, describe, expect, test } from 'vitest';
import { computeRankPlacement } from './rankPlacement.ts';
import { setCreatedOrderAsc, sortTasks, type SortableTask } from './taskSort.ts';

afterEach(() => setCreatedOrderAsc(false));

const at = (hours: number) => new Date(2025, 2, 10, hours);
const ranked = (...ranks: number[]): SortableTask[] =>
  ranks.map((sortRank, i) => ({ _id: `item ${i}`, status: 1, time: at(9), sortRank }));
const DRAGGED: SortableTask = { _id: 'dragged', status: 1, time: at(9) };

describe('the new rank', () => {
  test.each([
    { ranks: [1, 3], index: 1, sortRank: 2, others: {} },
    { ranks: [1], index: 0, sortRank: 0, others: {} },
    { ranks: [3], index: 1, sortRank: 4, others: {} },
    { ranks: [0, 1, 1.0005, 10], index: 2, sortRank: 5, others: { 'item 1': 2.5, 'item 2': 7.5 } },
    {
      ranks: [0, 0.0002, 0.0004, 0.0006, 5],
      index: 2,
      sortRank: 2,
      others: { 'item 1': 1, 'item 2': 3, 'item 3': 4 },
    },
    { ranks: [1, 1], index: 1, sortRank: 2, others: { 'item 1': 3 } },
    // The first one keeps its rank to the last digit: it is not written again.
    { ranks: [0.1, 0.1], index: 1, sortRank: 1.1, others: { 'item 1': 2.1 } },
    { ranks: [-9, 1, 1], index: 2, sortRank: -7, others: { 'item 1': -8, 'item 2': -6 } },
  ])('among $ranks at $index is $sortRank', ({ ranks, index, sortRank, others }) => {
    const placement = computeRankPlacement(DRAGGED, ranked(...ranks), index);
    expect(placement.drag).toEqual({ sortRank });
    expect(Object.fromEntries(placement.others.map((o) => [o.task._id, o.sortRank]))).toEqual(others);
  });
});

test('a timed task never takes the empty sort time of its neighbours', () => {
  const undated = { _id: 'undated', status: 1 };
  expect(computeRankPlacement(DRAGGED, [undated], 1)).toEqual({ drag: {}, others: [] });
  const later = { _id: 'later', status: 1, time: at(10) };
  expect(computeRankPlacement(DRAGGED, [undated, later], 1).drag.sortTime).toBe(at(10).getTime());
});

test('only tasks of the same status count', () => {
  const finished = { _id: 'finished', status: 2, time: at(8) };
  expect(computeRankPlacement(DRAGGED, [finished], 0)).toEqual({ drag: {}, others: [] });
});

describe.each([false, true])('with new tasks at the bottom: %s', (asc) => {
  test('a task between two times joins the one above', () => {
    setCreatedOrderAsc(asc);
    const group = [
      { _id: 'nine', status: 1, time: at(9), createdAt: at(1) },
      { _id: 'ten', status: 1, time: at(10), createdAt: at(2) },
    ];
    const dragged = { ...DRAGGED, time: at(23), createdAt: at(3) };
    const { drag } = computeRankPlacement(dragged, group, 1);
    expect(sortTasks([...group, { ...dragged, ...drag }]).map(({ _id }) => _id)).toEqual([
      'nine',
      'dragged',
      'ten',
    ]);
  });

  test('a task stays where it was dropped, however often tasks are dropped into one gap', () => {
    setCreatedOrderAsc(asc);
    let rows: SortableTask[] = sortTasks(
      Array.from({ length: 8 }, (_, i) => ({ _id: `task ${i}`, status: 1, time: at(9), createdAt: i + 1 })),
    );
    for (let drop = 0; drop < 300; drop++) {
      const from = (drop * 7) % rows.length;
      const to = drop % 3 === 0 ? (drop * 5) % rows.length : 4;
      const dragged = rows[from]!;
      const group = rows.toSpliced(from, 1);
      const expected = group.toSpliced(to, 0, dragged).map(({ _id }) => _id);
      const { drag, others } = computeRankPlacement(dragged, group, to);
      const ranks = new Map(others.map(({ task, sortRank }) => [task._id, sortRank]));
      rows = sortTasks(
        rows.map((row) =>
          row === dragged
            ? { ...row, ...drag }
            : { ...row, sortRank: ranks.get(row._id) ?? row.sortRank ?? null },
        ),
      );
      expect(rows.map(({ _id }) => _id)).toEqual(expected);
    }
  });
});
