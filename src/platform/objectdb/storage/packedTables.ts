// Tables in the form in which a browser reads them fastest. Of a list it would make an object for each text, time and dictionary,
// hundreds of thousands at each start; here it copies a few large blocks, out of which single values are taken when somebody asks.
import type { Column, Table } from '#platform/objectdb/Storage.ts';

export interface PackedTable extends Omit<Table, 'columns'> {
  readonly packed: Readonly<Record<string, PackedColumn>>;
}

type PackedColumn =
  | { readonly list: readonly unknown[] }
  | { readonly numbers: Float64Array }
  | PackedTexts
  | { readonly json: PackedTexts };

/** Where few texts return again and again, such as ids of lists, they stand there once. */
type PackedTexts =
  | { readonly texts: string; readonly ends: Int32Array }
  | { readonly different: readonly unknown[]; readonly places: Uint16Array };

export const isPackedTable = (part: unknown): part is PackedTable =>
  typeof part === 'object' && part !== null && 'packed' in part;

export function packTable({ columns, ...table }: Table): PackedTable {
  const { length } = table.ordinals;
  const packed = Object.entries(columns).map(([name, column]) => {
    return [name, packColumn(Array.from({ length }, (_, place) => column.at(place)))];
  });
  return { ...table, packed: Object.fromEntries(packed) as PackedTable['packed'] };
}

export function unpackTable({ packed, ...table }: PackedTable): Table {
  const columns = Object.entries(packed).map(([name, column]) => [name, openColumn(column)]);
  return { ...table, columns: Object.fromEntries(columns) as Table['columns'] };
}

function packColumn(values: readonly unknown[]): PackedColumn {
  const present = values.filter((value) => value !== null);
  if (present.every((value) => typeof value === 'number' && !Number.isNaN(value))) {
    return {
      numbers: Float64Array.from(values, (value) => (value === null ? Number.NaN : (value as number))),
    };
  }
  if (present.every((value) => typeof value === 'string')) return packTexts(values as (string | null)[]);
  if (present.every((value) => typeof value === 'object' && survivesJson(value))) {
    return { json: packTexts(values.map((value) => (value === null ? null : JSON.stringify(value)))) };
  }
  return { list: values };
}

/** How often a text must return, on average, to be kept once. */
const RETURNS = 4;
const MOST_DIFFERENT = 65_536;

function packTexts(values: readonly (string | null)[]): PackedTexts {
  const different = [...new Set(values)];
  if (different.length <= Math.min(MOST_DIFFERENT, values.length / RETURNS)) {
    const placeOf = new Map(different.map((value, place) => [value, place]));
    return { different, places: Uint16Array.from(values, (value) => placeOf.get(value)!) };
  }
  let end = 0;
  // A missing text differs from an empty one: its end is turned round, which makes it negative.
  const ends = Int32Array.from(values, (value) => (value === null ? ~end : (end += value.length)));
  return { texts: values.join(''), ends };
}

/** Dates don't, nor do numbers such as NaN. */
function survivesJson(value: unknown): boolean {
  if (value === null || typeof value === 'string' || typeof value === 'boolean') return true;
  if (typeof value === 'number') return Number.isFinite(value) && !Object.is(value, -0);
  if (typeof value !== 'object' || value instanceof Date) return false;
  return Object.values(value).every(survivesJson);
}

function openColumn(column: PackedColumn): Column {
  if ('list' in column) return column.list;
  if ('numbers' in column) return new Numbers(column.numbers);
  return 'json' in column ? new JsonValues(openTexts(column.json)) : openTexts(column);
}

const openTexts = (column: PackedTexts): Column =>
  'texts' in column
    ? new Texts(column.texts, column.ends)
    : { at: (place) => column.different[column.places[place]!] };

class Numbers implements Column {
  readonly #values: Float64Array;

  constructor(values: Float64Array) {
    this.#values = values;
  }

  at(place: number): number | null {
    const value = this.#values[place]!;
    return Number.isNaN(value) ? null : value;
  }
}

class Texts implements Column {
  readonly #texts: string;
  readonly #ends: Int32Array;

  constructor(texts: string, ends: Int32Array) {
    this.#texts = texts;
    this.#ends = ends;
  }

  at(place: number): string | null {
    const end = this.#ends[place]!;
    if (end < 0) return null;
    const start = place === 0 ? 0 : this.#ends[place - 1]!;
    return this.#texts.slice(start < 0 ? ~start : start, end);
  }
}

/** The same object at each read, as from a list. */
class JsonValues implements Column {
  readonly #texts: Column;
  readonly #read = new Map<number, unknown>();

  constructor(texts: Column) {
    this.#texts = texts;
  }

  at(place: number): unknown {
    if (!this.#read.has(place)) {
      const text = this.#texts.at(place) as string | null;
      this.#read.set(place, text === null ? null : JSON.parse(text));
    }
    return this.#read.get(place);
  }
}
