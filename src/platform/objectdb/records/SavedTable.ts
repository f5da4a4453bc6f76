// Records of a class as storage has given them, property by property. Making a row of each would take most of a start.
import type { Prop } from '#platform/objectdb/schema.ts';
import type { Table } from '#platform/objectdb/Storage.ts';
import type { Row, RowShape } from './RowShape.ts';
import { EMPTY_DICTIONARY, EMPTY_LIST } from './toStored.ts';

export class SavedTable {
  readonly #shape: RowShape;
  readonly #columns: Table['columns'];
  /** What the records hold that have no value of their own. */
  readonly #common: Readonly<Row>;

  /** Records of an older schema get what they lack and keep what is unknown now. */
  constructor(shape: RowShape, { shared, columns }: Pick<Table, 'shared' | 'columns'>) {
    const common: Row = { ...shape.blank, ...shared };
    for (const [name, prop] of shape.required) common[name] ??= leastValue(prop);
    this.#shape = shape;
    this.#columns = columns;
    this.#common = common;
  }

  valueAt(place: number, name: string): unknown {
    return this.#columns[name]?.at(place) ?? this.#common[name];
  }

  rowAt(place: number): Row {
    const row = { ...this.#common };
    for (const name of Object.keys(this.#columns)) row[name] = this.valueAt(place, name);
    for (const [name, prop] of this.#shape.containers) {
      row[name] = containerFromSaved(this.#shape, prop, row[name]);
    }
    return row;
  }
}

/** On its way to storage, without the empty values, which are half of them. */
export function toSavedRow(row: Readonly<Row>): Row {
  const saved: Row = {};
  for (const [name, value] of Object.entries(row)) {
    if (value !== null && value !== EMPTY_LIST && value !== EMPTY_DICTIONARY) saved[name] = value;
  }
  return saved;
}

/** What a required property gets that was added after the record was made. */
function leastValue({ kind }: Prop): unknown {
  switch (kind) {
    case 'string':
      return '';
    case 'bool':
      return false;
    case 'objectId':
      return '0'.repeat(24);
    case 'embedded':
      return {};
    default:
      return 0;
  }
}

/** Frozen, like the lists and dictionaries of new rows. */
function containerFromSaved(shape: RowShape, { kind, target, of }: Prop, value: unknown): unknown {
  if (value === null || value === EMPTY_LIST || value === EMPTY_DICTIONARY) return value;
  if (kind === 'embedded') return partFromSaved(shape.of(target!), value);
  if (of?.kind !== 'embedded') return Object.freeze(value);
  return Object.freeze((value as readonly Row[]).map((item) => partFromSaved(shape.of(of.target!), item)));
}

const partFromSaved = (shape: RowShape, saved: unknown): Row =>
  new SavedTable(shape, { shared: saved as Row, columns: {} }).rowAt(0);
