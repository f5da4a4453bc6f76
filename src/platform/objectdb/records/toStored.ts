// From the values that the app assigns to the form in which they are kept.
import { isObjectId } from '#platform/objectdb/objectId.ts';
import type { Mixed, Prop } from '#platform/objectdb/schema.ts';
import type { Row, RowShape } from './RowShape.ts';
import { StoredRecord } from './StoredRecord.ts';

export const EMPTY_LIST: readonly unknown[] = Object.freeze([]);
export const EMPTY_DICTIONARY: Readonly<Row> = Object.freeze({});

/** Throws when the value does not fit the property. */
export function toStored(shape: RowShape, name: string, prop: Prop, value: unknown): unknown {
  const isMissing = value === null || value === undefined;
  const stored = isMissing ? missingToStored(prop) : presentToStored(shape, name, prop, value);
  if (stored !== undefined) return stored;
  const given = isMissing ? 'no value' : `a ${typeof value}`;
  throw new TypeError(`${shape.className}.${name} takes ${prop.kind}, not ${given}`);
}

const missingToStored = (prop: Prop): unknown => (prop.optional ? emptyValue(prop) : undefined);

/** Undefined when the value does not fit. */
function presentToStored(shape: RowShape, name: string, prop: Prop, value: unknown): unknown {
  switch (prop.kind) {
    case 'string':
      return typeof value === 'string' ? value : undefined;
    case 'bool':
      return typeof value === 'boolean' ? value : undefined;
    case 'int':
      return Number.isSafeInteger(value) ? value : undefined;
    case 'double':
      return typeof value === 'number' ? value : undefined;
    case 'objectId':
      return isObjectId(value) ? value : undefined;
    case 'date':
      return milliseconds(value);
    case 'link':
      return linkedId(prop, value);
    case 'embedded':
      return typeof value === 'object' ? shape.of(prop.target!).newRow(value as Row) : undefined;
    case 'list':
      return listToStored(shape, name, prop.of!, value);
    default:
      return dictionaryToStored(value);
  }
}

/** What a property holds until it is set. */
export function emptyValue(prop: Prop): unknown {
  if (prop.kind === 'list') return EMPTY_LIST;
  if (prop.kind === 'dictionary') return EMPTY_DICTIONARY;
  return null;
}

function milliseconds(value: unknown): number | undefined {
  const time =
    value instanceof Date ? value.getTime() : typeof value === 'string' ? Date.parse(value) : Number.NaN;
  return Number.isNaN(time) ? undefined : time;
}

function linkedId(prop: Prop, value: unknown): string | undefined {
  if (value instanceof StoredRecord) {
    return value.$records.name === prop.target ? (value.$get('_id') as string) : undefined;
  }
  return isObjectId(value) ? value : undefined;
}

function listToStored(
  shape: RowShape,
  name: string,
  of: Prop,
  items: unknown,
): readonly unknown[] | undefined {
  if (!Array.isArray(items)) return undefined;
  if (items.length === 0) return EMPTY_LIST;
  return Object.freeze(items.map((item: unknown) => toStored(shape, name, of, item)));
}

/** Values other than plain ones are refused here: storage could not take them, and every later save would fail. */
function dictionaryToStored(value: unknown): Readonly<Row> | undefined {
  if (typeof value !== 'object' || value === null || Array.isArray(value)) return undefined;
  const entries = Object.entries(value).filter(([, entry]) => entry !== undefined);
  if (entries.length === 0) return EMPTY_DICTIONARY;
  return entries.every(([, entry]) => isMixed(entry))
    ? Object.freeze(Object.fromEntries(entries.map(([name, entry]) => [name, ownValue(entry)])))
    : undefined;
}

function isMixed(value: unknown): value is Mixed {
  if (value instanceof Date) return !Number.isNaN(value.getTime());
  return value === null || ['string', 'number', 'boolean'].includes(typeof value);
}

/** Who gave a date may go on changing it. */
const ownValue = (value: unknown): unknown => (value instanceof Date ? new Date(value) : value);
