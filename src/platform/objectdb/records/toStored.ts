// From the values that the app assigns to the form in which they are kept.
import { isObjectId } from '#platform/objectdb/objectId.ts';
import type { Mixed, Prop } from '#platform/objectdb/schema.ts';
import type { Row } from './Row.ts';
import type { RowShape } from './RowShape.ts';
import { StoredRecord } from './StoredRecord.ts';

export const EMPTY_LIST: readonly unknown[] = Object.freeze([]);
export const EMPTY_DICTIONARY: Readonly<Row> = Object.freeze({});

/** Throws when the value does not fit the property. */
export function toStored(shape: RowShape, name: string, prop: Prop, value: unknown): unknown {
  const refuse = (): never => {
    const given = value === null || value === undefined ? 'no value' : `a ${typeof value}`;
    throw new TypeError(`${shape.className}.${name} takes ${prop.kind}, not ${given}`);
  };
  if (value === null || value === undefined) {
    if (!prop.optional) return refuse();
    return emptyValue(prop);
  }
  switch (prop.kind) {
    case 'string':
      return typeof value === 'string' ? value : refuse();
    case 'bool':
      return typeof value === 'boolean' ? value : refuse();
    case 'int':
      return Number.isSafeInteger(value) ? value : refuse();
    case 'double':
      return typeof value === 'number' ? value : refuse();
    case 'objectId':
      return isObjectId(value) ? value : refuse();
    case 'date':
      return milliseconds(value) ?? refuse();
    case 'link':
      return linkedId(prop, value) ?? refuse();
    case 'embedded':
      return typeof value === 'object' ? shape.of(prop.target!).newRow(value as Row) : refuse();
    case 'list':
      if (!Array.isArray(value)) return refuse();
      if (value.length === 0) return EMPTY_LIST;
      return Object.freeze(value.map((item: unknown) => toStored(shape, name, prop.of!, item)));
    default:
      return dictionaryToStored(value) ?? refuse();
  }
}

/** What a property holds until it is set. */
export function emptyValue(prop: Prop): unknown {
  if (prop.kind === 'list') return EMPTY_LIST;
  if (prop.kind === 'dictionary') return EMPTY_DICTIONARY;
  return null;
}

function milliseconds(value: unknown): number | null {
  const time =
    value instanceof Date ? value.getTime() : typeof value === 'string' ? Date.parse(value) : Number.NaN;
  return Number.isNaN(time) ? null : time;
}

function linkedId(prop: Prop, value: unknown): string | null {
  if (value instanceof StoredRecord) {
    return value.$records.name === prop.target ? (value.$row._id as string) : null;
  }
  return isObjectId(value) ? value : null;
}

/** Values other than plain ones are refused here: storage could not take them, and every later save would fail. */
function dictionaryToStored(value: unknown): Readonly<Row> | null {
  if (typeof value !== 'object' || value === null || Array.isArray(value)) return null;
  const entries = Object.entries(value).filter(([, entry]) => entry !== undefined);
  if (entries.length === 0) return EMPTY_DICTIONARY;
  return entries.every(([, entry]) => isMixed(entry)) ? Object.freeze(Object.fromEntries(entries)) : null;
}

function isMixed(value: unknown): value is Mixed {
  return value === null || value instanceof Date || ['string', 'number', 'boolean'].includes(typeof value);
}
