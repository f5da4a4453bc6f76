// The comparisons of the query language. An empty value passes only `==` and `!=`.
import type { RowTest } from './Condition.ts';
import type { Literal, Operator } from './parseQuery.ts';
import type { ValueReader } from './readPath.ts';

type Present = string | number | boolean;

export function compare(read: ValueReader, operator: Exclude<Operator, 'IN'>, wanted: Literal): RowTest {
  if (operator === '==') return (row) => read(row) === wanted;
  if (operator === '!=') return (row) => read(row) !== wanted;
  if (wanted === null) return () => false;
  const passes = presentTest(operator, wanted);
  return (row) => {
    const value = read(row);
    return value !== null && passes(value as Present);
  };
}

/** Null is never in a list. */
export function compareWithList(read: ValueReader, wanted: readonly Literal[]): RowTest {
  const values = new Set<unknown>(wanted);
  values.delete(null);
  return (row) => values.has(read(row));
}

function presentTest(
  operator: Exclude<Operator, 'IN' | '==' | '!='>,
  wanted: Present,
): (value: Present) => boolean {
  switch (operator) {
    case '<':
      return (value) => value < wanted;
    case '<=':
      return (value) => value <= wanted;
    case '>':
      return (value) => value > wanted;
    case '>=':
      return (value) => value >= wanted;
    case 'CONTAINS':
      return (value) => String(value).includes(String(wanted));
    case 'BEGINSWITH':
      return (value) => String(value).startsWith(String(wanted));
    case 'CONTAINS[C]':
      return textTest(escapePattern(wanted));
    default:
      return textTest(`^${escapePattern(wanted)}`);
  }
}

/** A pattern copies no text, unlike lower-casing each value. */
function textTest(pattern: string): (value: Present) => boolean {
  const expression = new RegExp(pattern, 'iu');
  return (value) => expression.test(String(value));
}

const escapePattern = (text: Present): string =>
  String(text).replaceAll(/[.*+?^${}()|[\]\\]/g, String.raw`\$&`);
