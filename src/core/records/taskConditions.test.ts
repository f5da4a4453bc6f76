import { beforeAll, describe, expect, test } from 'vitest';
import { Task } from '#core/schema/Task.ts';
import { openTestRealm, type TestRealm } from '#core/testing/openTestRealm.ts';
import { newObjectId } from '#platform/objectdb/objectId.ts';
import {
  andCond,
  cond,
  type Condition,
  dateRangeFilter,
  expiredFilter,
  filterBy,
  fromDayFilter,
  onDayFilter,
  scheduleCond,
  unfinishedFilter,
} from './taskConditions.ts';
import { createTagDoc, createTaskDoc } from './taskDocs.ts';
import { applyFilters, FilterType, type TaskFilter } from './taskFilters.ts';

const at = (day: number, hour = 0, minute = 0, second = 0, ms = 0) =>
  new Date(2025, 2, day, hour, minute, second, ms);
const wholeDay = (day: number) => ({ isWhole: true, time: at(day, 23, 59, 59, 999) });

let setup: TestRealm;
let tagId: string;

beforeAll(async () => {
  setup = await openTestRealm();
  setup.realm.write(() => {
    const tag = createTagDoc({ _id: newObjectId(), title: '标签', color: '#123456' });
    tagId = tag._id;
    const tasks = {
      undated: { level: 3, tagId },
      '9 late': { time: at(9, 23, 59), categoryId: 'L' },
      '10 all day': { ...wholeDay(10), level: 3, tag },
      '10 early': { time: at(10), status: 2, categoryId: 'L', subCategoryId: 'S' },
      '10 at six': { time: at(10, 18) },
      '10 after six': { time: at(10, 18, 0, 0, 2) },
      '11 early': { time: at(11) },
      '11 all day': wholeDay(11),
    };
    for (const [title, data] of Object.entries(tasks)) {
      createTaskDoc({ _id: newObjectId(), title, repeat: 0, level: 0, ...data });
    }
  });
});

const titles = (condition: Condition) =>
  filterBy(setup.realm.objects(Task), condition).items.map((task) => task.title);

describe('due dates', () => {
  test.each<[string, Condition, string[]]>([
    ['on the 10th', onDayFilter(at(10, 12)), ['10 all day', '10 early', '10 at six', '10 after six']],
    ['from the 11th', fromDayFilter(at(11, 8)), ['11 early', '11 all day']],
    ['before the 10th', expiredFilter(at(10, 20)), ['9 late']],
    ['from 10:00 to 18:00', dateRangeFilter(at(10, 10), at(10, 18)), ['10 all day', '10 at six']],
    [
      'open on the 10th',
      andCond(unfinishedFilter, onDayFilter(at(10)), cond('level==$0', 0)),
      ['10 at six', '10 after six'],
    ],
  ])('%s', (_name, condition, expected) => {
    expect(titles(condition)).toEqual(expected);
  });

  test('no bounds mean every task', () => {
    expect(titles(scheduleCond())).toHaveLength(8);
  });
});

test('joined conditions renumber each placeholder once', () => {
  expect(andCond(cond('a==$0 AND b==$1', 1, 2), cond('c==nil'), cond('d==$1 AND e==$0', 3, 4))).toEqual({
    query: '(a==$0 AND b==$1) AND (c==nil) AND (d==$3 AND e==$2)',
    args: [1, 2, 3, 4],
  });
});

test.each<[string, () => TaskFilter[], string[]]>([
  ['a tag, linked or named', () => [{ type: FilterType.TAG, data: [tagId] }], ['undated', '10 all day']],
  [
    'tag and priority',
    () => [
      { type: FilterType.TAG, data: [] },
      { type: FilterType.LEVEL, data: [3] },
    ],
    ['undated', '10 all day'],
  ],
  [
    'a whole list',
    () => [{ type: FilterType.CATEGORY, categoryId: 'L', isAll: true }],
    ['9 late', '10 early'],
  ],
  ['a list without its sub-lists', () => [{ type: FilterType.CATEGORY, categoryId: 'L' }], ['9 late']],
])('filter by %s', (_name, filters, expected) => {
  const rows = applyFilters(setup.realm.objects(Task), filters(), true);
  expect(rows.items.map((task) => task.title)).toEqual(expected);
});
