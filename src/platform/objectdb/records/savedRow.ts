// Rows on their way to storage and back. There they are as in memory, but without the empty values, which are half of them.
import type { Prop } from '#platform/objectdb/schema.ts';
import type { Table } from '#platform/objectdb/Storage.ts';
import type { Row, RowShape } from './RowShape.ts';
import { EMPTY_DICTIONARY, EMPTY_LIST } from './toStored.ts';

export function toSavedRow(row: Readonly<Row>): Row {
  const saved: Row = {};
  for (const [name, value] of Object.entries(row)) {
    if (value !== null && value !== EMPTY_LIST && value !== EMPTY_DICTIONARY) saved[name] = value;
  }
  return saved;
}

/**
 * Rows of an older schema get what they lack and keep what is unknown now. It goes property by property: in an app that has
 * just started, row by row takes twice as long.
 */
export function fromTable(shape: RowShape, { ordinals, shared, columns }: Table): Row[] {
  const common: Row = { ...shape.blank, ...shared };
  const rows = ordinals.map(() => ({ ...common }));
  for (const [name, values] of Object.entries(columns)) {
    rows.forEach((row, place) => {
      if (values[place] !== null) row[name] = values[place];
    });
  }
  for (const [name, prop] of shape.required) {
    rows.forEach((row) => {
      row[name] ??= leastValue(shape, prop);
    });
  }
  const stored = { ...shared, ...columns };
  for (const [name, prop] of shape.containers.filter(([container]) => container in stored)) {
    rows.forEach((row) => {
      row[name] = containerFromSaved(shape, prop, row[name]);
    });
  }
  return rows;
}

function fromSavedPart(shape: RowShape, saved: unknown): Row {
  const table = { className: shape.className, ordinals: [0], shared: saved as Row, columns: {} };
  return fromTable(shape, table)[0]!;
}

/** What a required property gets that was added after the record was made. */
function leastValue(shape: RowShape, { kind, target }: Prop): unknown {
  switch (kind) {
    case 'string':
      return '';
    case 'bool':
      return false;
    case 'objectId':
      return '0'.repeat(24);
    case 'embedded':
      return fromSavedPart(shape.of(target!), {});
    default:
      return 0;
  }
}

/** Frozen, like the lists and dictionaries of new rows. */
function containerFromSaved(shape: RowShape, { kind, target, of }: Prop, value: unknown): unknown {
  if (value === null || value === EMPTY_LIST || value === EMPTY_DICTIONARY) return value;
  if (kind === 'embedded') return fromSavedPart(shape.of(target!), value);
  if (of?.kind !== 'embedded') return Object.freeze(value);
  return Object.freeze((value as readonly Row[]).map((item) => fromSavedPart(shape.of(of.target!), item)));
}
