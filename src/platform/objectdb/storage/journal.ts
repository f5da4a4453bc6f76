// Records are saved as a journal: each save appends one batch of entries, and of several entries for a record the last
// one counts. A browser reads a few large values many times faster than one for each record. What has become small or
// outdated is written anew when the journal is read.
import type { Entry } from '#platform/objectdb/Storage.ts';

export interface Batch {
  readonly key: number;
  readonly entries: readonly Entry[];
}

/** Batches to remove, and the entries to append in their place. */
export interface Renewal {
  readonly removed: readonly number[];
  readonly entries: readonly Entry[];
}

/**
 * Records in a full batch; one with fewer is small. Chromium keeps values above 64 kB in files of their own, and reads
 * nothing at all when one of them is lost.
 */
export const FULL_BATCH = 200;
const MOST_SMALL_BATCHES = 100;

/** The last entry of each record, by ordinal; a removed record is among them with its empty one. */
export function latestEntries(batches: readonly Batch[]): ReadonlyMap<number, Entry> {
  const latest = new Map<number, Entry>();
  for (const { entries } of batches) for (const entry of entries) latest.set(entry[0], entry);
  return latest;
}

/** Null while the journal is in good shape. */
export function planRenewal(batches: readonly Batch[], latest: ReadonlyMap<number, Entry>): Renewal | null {
  const total = batches.reduce((sum, { entries }) => sum + entries.length, 0);
  const present = [...latest.values()].filter(([, , row]) => row !== null);
  if (total > 2 * present.length + FULL_BATCH) {
    // Nothing older is left that the entries of removed records would have to hide.
    return { removed: batches.map(({ key }) => key), entries: present };
  }
  const small = batches.filter(({ entries }) => entries.length < FULL_BATCH);
  if (small.length <= MOST_SMALL_BATCHES) return null;
  const stillCounting = small.flatMap(({ entries }) =>
    entries.filter((entry) => latest.get(entry[0]) === entry),
  );
  return { removed: small.map(({ key }) => key), entries: stillCounting };
}
