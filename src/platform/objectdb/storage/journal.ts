// Records are saved as a journal: each save appends one batch, and what it says of a record replaces what earlier ones said.
// A browser reads a few large values many times faster than one for each record. What has become small or outdated is
// written anew when the journal is read.
import type { Entry, Table } from '#platform/objectdb/Storage.ts';
import { countRecords, toEntries, toTables } from './tables.ts';

export interface Batch {
  readonly key: number;
  readonly tables: readonly Table[];
}

/**
 * Of the form in which data is stored. Older builds refuse what is newer than they are, with a "VersionError": they would take it for
 * damage. Those of version 1 can't read tables, those of version 2 no packed ones.
 */
export const VERSION = 3;

/** Batches to remove, and the entries to append in their place. */
export interface Renewal {
  readonly removed: readonly number[];
  readonly entries: readonly Entry[];
}

/**
 * Records in a full batch; one with fewer is small. Chromium keeps large values in files of their own, which it reads several times
 * faster; it packs them first, so that a thousand records are often too few for that.
 */
const FULL_BATCH = 4000;
const MOST_SMALL_BATCHES = 100;

/** What is to be stored: one value for each batch. */
export function toBatches(entries: readonly Entry[]): (readonly Table[])[] {
  const batches: (readonly Table[])[] = [];
  for (let start = 0; start < entries.length; start += FULL_BATCH) {
    batches.push(toTables(entries.slice(start, start + FULL_BATCH)));
  }
  return batches;
}

/** What can be read of a stored value. Earlier versions stored the entries themselves. */
export function readBatch(value: unknown): { tables: readonly Table[]; isDamaged: boolean } {
  if (!Array.isArray(value)) return { tables: [], isDamaged: true };
  const tables = value.filter(isTable);
  const entries = value.filter(isEntry);
  return {
    tables: [...tables, ...toTables(entries)],
    isDamaged: tables.length + entries.length < value.length,
  };
}

const isTable = (value: unknown): value is Table =>
  typeof value === 'object' && value !== null && 'ordinals' in value && Array.isArray(value.ordinals);

const isEntry = (value: unknown): value is Entry =>
  Array.isArray(value) &&
  Number.isInteger(value[0]) &&
  typeof value[1] === 'string' &&
  typeof value[2] === 'object';

/** The batches without what later ones replace; a removed record stays in them, with no row. */
export function latestOf(batches: readonly Batch[]): readonly Batch[] {
  const seen = new Set<number>();
  const latest = batches
    .toReversed()
    .map(({ key, tables }) => ({ key, tables: tables.map((table) => unseenPart(table, seen)) }));
  return latest.toReversed();
}

function unseenPart(table: Table, seen: Set<number>): Table {
  const { ordinals } = table;
  const isNew = ordinals.map((ordinal) => {
    const { size } = seen;
    return seen.add(ordinal).size > size;
  });
  if (!isNew.includes(false)) return table;
  const places = [...ordinals.keys()].filter((place) => isNew[place]);
  const columns = Object.entries(table.columns).map(([name, column]) => {
    return [name, { at: (place: number) => column.at(places[place]!) }];
  });
  return {
    ...table,
    ordinals: places.map((place) => ordinals[place]!),
    columns: Object.fromEntries(columns) as Table['columns'],
  };
}

export const presentIn = (latest: readonly Batch[]): Table[] =>
  latest.flatMap(({ tables }) => tables.filter(({ shared }) => shared !== null));

/** Null while the journal is in good shape. */
export function planRenewal(batches: readonly Batch[], latest: readonly Batch[]): Renewal | null {
  const sizes = batches.map(({ tables }) => countRecords(tables));
  const total = sizes.reduce((sum, size) => sum + size, 0);
  const present = presentIn(latest);
  if (total > 2 * countRecords(present) + FULL_BATCH) {
    // Nothing older is left that the entries of removed records would have to hide.
    return { removed: batches.map(({ key }) => key), entries: present.flatMap(toEntries) };
  }
  const small = latest.filter((_, place) => sizes[place]! < FULL_BATCH);
  const stillCounting = small.flatMap(({ tables }) => tables);
  if (small.length <= MOST_SMALL_BATCHES && countRecords(stillCounting) < FULL_BATCH) return null;
  return { removed: small.map(({ key }) => key), entries: stillCounting.flatMap(toEntries) };
}
