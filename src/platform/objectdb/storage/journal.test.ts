import { expect, test } from 'vitest';
import type { Entry } from '#platform/objectdb/Storage.ts';
import { type Batch, latestOf, planRenewal, presentIn, readBatch, toBatches } from './journal.ts';
import { toEntries, toTables } from './tables.ts';

const batch = (key: number, entries: readonly Entry[]): Batch => ({ key, tables: toTables(entries) });

/** What the journal holds after its renewal, if it needs one. */
function renew(batches: readonly Batch[]): readonly Batch[] {
  const renewal = planRenewal(batches, latestOf(batches));
  if (!renewal) return batches;
  const kept = batches.filter(({ key }) => !renewal.removed.includes(key));
  const next = batches.at(-1)!.key + 1;
  return [...kept, ...toBatches(renewal.entries).map((tables, place) => ({ key: next + place, tables }))];
}

const present = (batches: readonly Batch[]) =>
  presentIn(latestOf(batches))
    .flatMap(toEntries)
    .toSorted(([a], [b]) => a - b);

const entry = (ordinal: number, value: number | null): Entry => [
  ordinal,
  'Job',
  value === null ? null : { value },
];

test('the last entry of a record counts, and stays so while small and outdated batches are renewed', () => {
  let batches: readonly Batch[] = [
    batch(
      0,
      Array.from({ length: 3000 }, (_, n) => entry(n, 0)),
    ),
  ];
  const expected = new Map(present(batches).map((one) => [one[0], one]));
  let most = 0;
  for (let save = 1; save <= 5000; save++) {
    const ordinal = (save * 7) % 3000;
    const length = save % 500 === 0 ? 1300 : 1;
    const entries = Array.from({ length }, (_, n) =>
      entry((ordinal + n) % 3000, save % 9 === 0 ? null : save),
    );
    for (const one of entries) expected.set(one[0], one);
    batches = [...batches, batch(batches.at(-1)!.key + 1, entries)];
    if (save % 150 !== 0) continue;
    batches = renew(batches);
    expect(present(batches)).toEqual([...expected.values()].filter(([, , row]) => row !== null));
    most = Math.max(most, batches.length);
  }
  expect(most).toBeLessThan(110);
});

const textsOf = (n: number) => ({ title: `title ${n}`, ...(n % 3 > 0 && { day: `day ${n % 3}` }) });

test('each record gets back its text, whether others have the same, none or one of their own', () => {
  const old = Array.from({ length: 100 }, (_, n): Entry => [n, 'Job', textsOf(n)]);
  const changed = old.slice(40, 60).map(([n]): Entry => [n, 'Job', textsOf(n + 1)]);
  expect(present([batch(0, old), batch(1, changed)])).toEqual(old.toSpliced(40, 20, ...changed));
});

test('a journal in good shape is left alone', () => {
  const batches = Array.from({ length: 100 }, (_, key) => batch(key, [entry(key, 1)]));
  expect(planRenewal(batches, latestOf(batches))).toBeNull();
});

test('single entries, as earlier versions stored them, are read and written anew', () => {
  const stored = Array.from({ length: 4000 }, (_, n) => entry(n, n % 3 ? n : null));
  const parts = [0, 800, 1600, 2400, 3200].map((start) => stored.slice(start, start + 800));
  const old = parts.map((part, key) => ({ key, ...readBatch(part) }));
  expect(present(old)).toEqual(stored.filter(([, , row]) => row !== null));
  const renewed = renew(old);
  expect([renewed.length, present(renewed)]).toEqual([1, present(old)]);
});

test('of a damaged batch, what can be read is kept', () => {
  const [table] = toTables([entry(1, 1), entry(2, 2)]);
  expect(readBatch([table, null, { ordinals: 3 }])).toEqual({ tables: [table], isDamaged: true });
  expect(readBatch([entry(1, 1), [2]])).toEqual({ tables: toTables([entry(1, 1)]), isDamaged: true });
  expect(readBatch(undefined)).toEqual({ tables: [], isDamaged: true });
});
