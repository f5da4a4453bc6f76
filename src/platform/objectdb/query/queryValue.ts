// Query arguments in the form in which rows hold their values: dates as milliseconds, records as ids.
import { StoredRecord } from '#platform/objectdb/records/StoredRecord.ts';
import type { Literal } from './parseQuery.ts';

export type QueryValue = Literal | readonly Literal[];

export const isList = (value: QueryValue): value is readonly Literal[] => Array.isArray(value);

export function toQueryValue(argument: unknown): QueryValue {
  if (typeof argument === 'object' && argument !== null && Symbol.iterator in argument) {
    return Array.from(argument as Iterable<unknown>, toLiteral);
  }
  return toLiteral(argument);
}

/** The same text for the same values only, so that one live set serves all who ask for it. */
export const queryKey = (query: string, values: readonly QueryValue[]): string =>
  `${query} ${values.map(valueKey).join()}`;

function valueKey(value: QueryValue): string {
  if (typeof value === 'string') return JSON.stringify(value);
  return isList(value) ? `[${value.map(valueKey).join()}]` : String(value);
}

function toLiteral(argument: unknown): Literal {
  if (argument === null || argument === undefined) return null;
  if (argument instanceof Date) return argument.getTime();
  if (argument instanceof StoredRecord && argument.$owner === null) return argument.$get('_id') as string;
  if (typeof argument === 'string' || typeof argument === 'number' || typeof argument === 'boolean')
    return argument;
  throw new TypeError(`a query cannot compare with a ${typeof argument}`);
}
