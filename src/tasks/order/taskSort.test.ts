import { afterEach, describe, expect, test } from 'vitest';
import { setCreatedOrderAsc, sortSubTasks, sortTasks, type SortableTask } from './taskSort.ts';

afterEach(() => setCreatedOrderAsc(false));

const DAY = '2025-03-10';
const at = (hours: number, minutes = 0) => new Date(2025, 2, 10, hours, minutes);
const row = (_id: string, fields: Partial<SortableTask>): SortableTask => ({ _id, status: 1, ...fields });
const orderOf = (rows: SortableTask[]) => sortTasks(rows).map(({ _id }) => _id);

test('status goes before sort time, sort time before rank; what is missing comes first', () => {
  const rows = [
    row('finished', { status: 2, time: at(8) }),
    row('whole day', { isWhole: true, time: at(12), dateOnly: DAY }),
    row('late', { time: at(23, 59) }),
    row('early', { time: at(8), sortRank: 5 }),
    row('dropped on early', { time: at(20), sortTime: at(8).getTime(), sortRank: 4 }),
    row('undated', {}),
    row('no status', { status: null, time: at(22) }),
  ];
  expect(orderOf(rows)).toEqual([
    'no status',
    'undated',
    'dropped on early',
    'early',
    'late',
    'whole day',
    'finished',
  ]);
});

describe.each([
  { asc: false, expected: ['new', 'b', 'a', 'old'] },
  { asc: true, expected: ['old', 'a', 'b', 'new'] },
])('new tasks at the bottom: $asc', ({ asc, expected }) => {
  test('the same moment is ordered by creation, then by id', () => {
    setCreatedOrderAsc(asc);
    const rows = [
      row('old', { createdAt: '2025-01-01T00:00:00.000Z' }),
      row('a', { createdAt: new Date('2025-01-02') }),
      row('b', { createdAt: new Date('2025-01-05'), sortCreatedAt: Date.parse('2025-01-02') }),
      row('new', { createdAt: new Date('2025-01-03') }),
    ];
    expect(orderOf(rows)).toEqual(expected);
  });

  test('finished check items come last', () => {
    setCreatedOrderAsc(asc);
    const items = [
      { id: 'done', status: 2, createdAt: at(9) },
      { id: 'first', status: 1, createdAt: at(7) },
      { id: 'second', status: 1, createdAt: at(8) },
    ];
    const open = asc ? ['first', 'second'] : ['second', 'first'];
    expect(sortSubTasks(items).map(({ id }) => id)).toEqual([...open, 'done']);
  });
});
