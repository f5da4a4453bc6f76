// The comparisons of the query language. An empty value passes only `==` and `!=`.
import type { RowTest } from './Condition.ts';
import type { Literal, Operator } from './parseQuery.ts';
import type { ValueReader } from './readPath.ts';

type TextOperator = 'CONTAINS' | 'CONTAINS[C]' | 'BEGINSWITH' | 'BEGINSWITH[C]';
type Present = string | number | boolean;

export function compare(read: ValueReader, operator: Exclude<Operator, 'IN'>, wanted: Literal): RowTest {
  if (operator === '==') return (row) => read(row) === wanted;
  if (operator === '!=') return (row) => read(row) !== wanted;
  if (wanted === null) return () => false;
  // No order holds for NaN, so empty values never pass.
  switch (operator) {
    case '<':
      return (row) => ((read(row) ?? Number.NaN) as Present) < wanted;
    case '<=':
      return (row) => ((read(row) ?? Number.NaN) as Present) <= wanted;
    case '>':
      return (row) => ((read(row) ?? Number.NaN) as Present) > wanted;
    case '>=':
      return (row) => ((read(row) ?? Number.NaN) as Present) >= wanted;
    default:
      return compareText(read, textTest(operator, String(wanted)));
  }
}

/** Null is never in a list. */
export function compareWithList(read: ValueReader, wanted: readonly Literal[]): RowTest {
  const values = new Set<unknown>(wanted);
  values.delete(null);
  return (row) => values.has(read(row));
}

function compareText(read: ValueReader, passes: (text: string) => boolean): RowTest {
  return (row) => {
    const value = read(row);
    return value !== null && passes(value as string);
  };
}

function textTest(operator: TextOperator, part: string): (text: string) => boolean {
  switch (operator) {
    case 'CONTAINS':
      return (text) => text.includes(part);
    case 'BEGINSWITH':
      return (text) => text.startsWith(part);
    case 'CONTAINS[C]':
      return patternTest(escapePattern(part));
    default:
      return patternTest(`^${escapePattern(part)}`);
  }
}

/** A pattern copies no text, unlike lower-casing each value. */
function patternTest(pattern: string): (text: string) => boolean {
  const expression = new RegExp(pattern, 'iu');
  return (text) => expression.test(text);
}

const escapePattern = (text: string): string => text.replaceAll(/[.*+?^${}()|[\]\\]/g, String.raw`\$&`);
