// From a parsed query and its arguments to the condition that tests records.
import type { ClassRecords } from '#platform/objectdb/records/ClassRecords.ts';
import { compare, compareWithList } from './compare.ts';
import { bothConditions, eitherCondition, NO_RECORD, type Condition } from './Condition.ts';
import { oneOf, planFor, type IndexPlan, type KeyFilter } from './indexPlan.ts';
import type { Comparison, Literal, Operator, Query } from './parseQuery.ts';
import { indexKey } from '#platform/objectdb/records/PropertyIndex.ts';
import { isList, type QueryValue } from './queryValue.ts';
import { readPath } from './readPath.ts';

export function bindQuery(records: ClassRecords, query: Query, values: readonly QueryValue[]): Condition {
  if (query.type === 'never') return NO_RECORD;
  if (query.type === 'comparison') return bindComparison(records, query, values);
  const left = bindQuery(records, query.left, values);
  const right = bindQuery(records, query.right, values);
  return query.type === 'and' ? bothConditions(left, right) : eitherCondition(left, right);
}

function bindComparison(
  records: ClassRecords,
  comparison: Comparison,
  values: readonly QueryValue[],
): Condition {
  const { path, operator } = comparison;
  const wanted = valueOf(comparison, values);
  const linked = new Set<ClassRecords>();
  const read = readPath(records, path, wanted === null, linked);
  if (operator === 'IN') {
    if (!isList(wanted)) throw new TypeError(`query: ${path.join('.')} IN takes a list`);
    return { matches: compareWithList(read, wanted), plan: planKeys(records, path, wanted), linked };
  }
  if (isList(wanted)) throw new TypeError(`query: ${path.join('.')} ${operator} takes one value, not a list`);
  return {
    matches: compare(read, operator, wanted),
    plan: planComparison(records, path, operator, wanted),
    linked,
  };
}

function valueOf({ value }: Comparison, values: readonly QueryValue[]): QueryValue {
  if ('literal' in value) return value.literal;
  const argument = values[value.argument];
  if (argument === undefined) throw new RangeError(`query: the argument $${value.argument} is missing`);
  return argument;
}

function planComparison(
  records: ClassRecords,
  path: readonly string[],
  operator: Operator,
  wanted: Literal,
): IndexPlan {
  if (operator === '==') return wanted === null ? null : planKeys(records, path, [wanted]);
  const [name = ''] = path;
  if (wanted === null || path.length > 1 || name === '_id' || !records.isIndexed(name)) return null;
  const filter = rangeFilter(operator, indexKey(records.model.props[name]!, wanted) as number | string);
  return filter && planFor(name, filter);
}

function planKeys(records: ClassRecords, path: readonly string[], wanted: readonly Literal[]): IndexPlan {
  const [name = ''] = path;
  if (path.length > 1 || !records.isIndexed(name)) return null;
  const prop = records.model.props[name]!;
  return planFor(name, oneOf(new Set(wanted.map((value) => indexKey(prop, value)))));
}

/** The key of the bound itself always fits, since one key may stand for a whole day. */
function rangeFilter(operator: Operator, bound: number | string): KeyFilter | null {
  if (operator === '<' || operator === '<=')
    return { keys: null, fits: (key) => (key as typeof bound) <= bound };
  if (operator === '>' || operator === '>=')
    return { keys: null, fits: (key) => (key as typeof bound) >= bound };
  return null;
}
