// The comparisons of the query language. An empty value passes only `==` and `!=`.
import type { RecordTest } from './bindQuery.ts';
import type { Literal, Operator } from './parseQuery.ts';
import type { ValueReader } from './readPath.ts';

type TextOperator = 'CONTAINS' | 'CONTAINS[C]' | 'BEGINSWITH' | 'BEGINSWITH[C]';
type Present = string | number | boolean;

export function compare(read: ValueReader, operator: Exclude<Operator, 'IN'>, wanted: Literal): RecordTest {
  if (operator === '==') return (record) => read(record) === wanted;
  if (operator === '!=') return (record) => read(record) !== wanted;
  if (wanted === null) return () => false;
  // No order holds for NaN, so empty values never pass.
  switch (operator) {
    case '<':
      return (record) => ((read(record) ?? Number.NaN) as Present) < wanted;
    case '<=':
      return (record) => ((read(record) ?? Number.NaN) as Present) <= wanted;
    case '>':
      return (record) => ((read(record) ?? Number.NaN) as Present) > wanted;
    case '>=':
      return (record) => ((read(record) ?? Number.NaN) as Present) >= wanted;
    default:
      return compareText(read, textPattern(operator, String(wanted)));
  }
}

function compareText(read: ValueReader, pattern: RegExp): RecordTest {
  return (record) => {
    const value = read(record);
    return value !== null && pattern.test(value as string);
  };
}

/** Null is never in a list. */
export function compareWithList(read: ValueReader, wanted: readonly Literal[]): RecordTest {
  const values = new Set<unknown>(wanted);
  values.delete(null);
  return (record) => values.has(read(record));
}

/** A pattern copies no text, unlike lower-casing each value. */
export function textPattern(operator: TextOperator, part: string): RegExp {
  const start = operator.startsWith('BEGINSWITH') ? '^' : '';
  const escaped = part.replaceAll(/[.*+?^${}()|[\]\\]/g, String.raw`\$&`);
  return new RegExp(start + escaped, operator.endsWith('[C]') ? 'i' : '');
}
