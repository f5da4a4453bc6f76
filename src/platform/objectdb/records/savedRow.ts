// The form of a row in storage: as in memory, but without the empty values, which are half of them.
import type { Prop } from '#platform/objectdb/schema.ts';
import type { Row, RowShape } from './RowShape.ts';
import { EMPTY_DICTIONARY, EMPTY_LIST } from './toStored.ts';

export function toSavedRow(row: Readonly<Row>): Row {
  const saved: Row = {};
  for (const [name, value] of Object.entries(row)) {
    if (value !== null && value !== EMPTY_LIST && value !== EMPTY_DICTIONARY) saved[name] = value;
  }
  return saved;
}

/** A row of an older schema gets what it lacks and keeps what is unknown now. */
export function fromSavedRow(shape: RowShape, saved: Readonly<Row>): Row {
  const row = { ...shape.blank, ...saved };
  for (const [name, prop] of shape.required) row[name] ??= leastValue(shape, prop);
  for (const [name, prop] of shape.containers) row[name] = containerFromSaved(shape, prop, row[name]);
  return row;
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
      return fromSavedRow(shape.of(target!), {});
    default:
      return 0;
  }
}

/** Frozen, like the lists and dictionaries of new rows. */
function containerFromSaved(shape: RowShape, { kind, target, of }: Prop, value: unknown): unknown {
  if (value === null || value === EMPTY_LIST || value === EMPTY_DICTIONARY) return value;
  if (kind === 'embedded') return fromSavedRow(shape.of(target!), value as Row);
  if (of?.kind !== 'embedded') return Object.freeze(value);
  return Object.freeze((value as readonly Row[]).map((item) => fromSavedRow(shape.of(of.target!), item)));
}
