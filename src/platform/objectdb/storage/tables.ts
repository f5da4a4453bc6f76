// From single records to tables and back.
import { deepEqual } from '#platform/objectdb/deepEqual.ts';
import type { Row } from '#platform/objectdb/records/RowShape.ts';
import type { Entry, Table } from '#platform/objectdb/Storage.ts';

/** One table for each class and one more for its removed records. */
export function toTables(entries: readonly Entry[]): Table[] {
  const groups = Map.groupBy(entries, ([, className, row]) => `${className} ${row === null}`);
  return [...groups.values()].map(toTable);
}

/** The records are of one class, and either all or none of them are removed. */
export function toTable(entries: readonly Entry[]): Table {
  const [, className] = entries[0]!;
  const ordinals = entries.map(([ordinal]) => ordinal);
  const rows = entries.map(([, , row]) => row).filter((row) => row !== null);
  if (rows.length === 0) return { className, ordinals, shared: null, columns: {} };
  const shared: Row = {};
  const columns: Record<string, unknown[]> = {};
  for (const name of new Set(rows.flatMap((row) => Object.keys(row)))) {
    const values = rows.map((row) => row[name] ?? null);
    if (values.every((value) => deepEqual(value, values[0]))) shared[name] = values[0];
    else columns[name] = values;
  }
  return { className, ordinals, shared, columns };
}

export const toEntries = ({ className, ordinals, shared, columns }: Table): Entry[] =>
  ordinals.map((ordinal, place) => [ordinal, className, shared && rowAt(place, shared, columns)]);

function rowAt(place: number, shared: Readonly<Row>, columns: Table['columns']): Row {
  const row = { ...shared };
  for (const [name, column] of Object.entries(columns)) {
    const value = column.at(place);
    if (value !== null) row[name] = value;
  }
  return row;
}

export const countRecords = (tables: readonly Table[]): number =>
  tables.reduce((sum, { ordinals }) => sum + ordinals.length, 0);
