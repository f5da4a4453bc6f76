import { expect, test } from 'vitest';
import type { Entry } from '#platform/objectdb/Storage.ts';
import { type Batch, latestEntries, planRenewal } from './journal.ts';

/** What the journal holds after its renewal, if it needs one. */
function renew(batches: readonly Batch[]): readonly Batch[] {
  const renewal = planRenewal(batches, latestEntries(batches));
  if (!renewal) return batches;
  const kept = batches.filter(({ key }) => !renewal.removed.includes(key));
  return [...kept, { key: batches.at(-1)!.key + 1, entries: renewal.entries }];
}

const present = (batches: readonly Batch[]) =>
  [...latestEntries(batches).values()].filter(([, , row]) => row !== null).sort(([a], [b]) => a - b);

const entry = (ordinal: number, value: number | null): Entry => [
  ordinal,
  'Job',
  value === null ? null : { value },
];

test('the last entry of a record counts, and stays so while small and outdated batches are renewed', () => {
  let batches: readonly Batch[] = [{ key: 0, entries: Array.from({ length: 1000 }, (_, n) => entry(n, 0)) }];
  let most = 0;
  for (let save = 1; save <= 5000; save++) {
    const ordinal = (save * 7) % 1000;
    const length = save % 500 === 0 ? 300 : 1;
    const entries = Array.from({ length }, (_, n) =>
      entry((ordinal + n) % 1000, save % 9 === 0 ? null : save),
    );
    batches = [...batches, { key: batches.at(-1)!.key + 1, entries }];
    if (save % 150 !== 0) continue;
    const before = present(batches);
    batches = renew(batches);
    expect(present(batches)).toEqual(before);
    most = Math.max(most, batches.length);
  }
  expect(most).toBeLessThan(110);
});

test('a journal in good shape is left alone', () => {
  const batches = Array.from({ length: 100 }, (_, key): Batch => ({ key, entries: [entry(key, 1)] }));
  expect(planRenewal(batches, latestEntries(batches))).toBeNull();
});
