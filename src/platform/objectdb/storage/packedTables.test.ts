import { expect, test } from 'vitest';
import type { Entry } from '#platform/objectdb/Storage.ts';
import { packTable, unpackTable } from './packedTables.ts';
import { toEntries, toTables } from './tables.ts';

/** What a property of the records holds, one value after another. */
const columns: Record<string, readonly unknown[]> = {
  'texts, empty ones and none': ['甲', '', null, null, '乙🌙', '', 'c'],
  'halves of one sign': ['\ud83c', '\udf19', 'x'],
  'texts that return': [null, 'a', 'a', '', 'a', 'a', 'a', '', '', '', '', '', null],
  'none at first': [null, null, 'a'],
  times: [1_798_761_600_000, null, -0, 0.1, -86_400_000],
  'what is no number': [1, Number.NaN, null],
  'yes and no': [true, null, false],
  dictionaries: [{ whole: 0, title: 1_798_761_600_000 }, null, { ['__proto__']: 1 }],
  'dictionaries with dates': [{ at: new Date(5) }, { at: null }],
  'lists of parts': [[{ title: '第一步', status: 0 }], [], [{ title: '' }, { title: null }]],
  mixed: ['a', 1, null, { a: Infinity }],
};

test.for(Object.entries(columns))('storage gives back %s', ([, values]) => {
  const entries = values.map((value, place): Entry => [place, 'Job', value === null ? {} : { value }]);
  const stored = structuredClone(toTables(entries).map(packTable)).map(unpackTable);
  expect(stored.flatMap(toEntries)).toStrictEqual(entries);
});
