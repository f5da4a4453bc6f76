// From a parsed query and its arguments to the condition that tests records.
import type { ClassRecords } from '#platform/objectdb/records/ClassRecords.ts';
import { indexKey } from '#platform/objectdb/records/PropertyIndex.ts';
import type { StoredRecord } from '#platform/objectdb/records/StoredRecord.ts';
import type { Prop } from '#platform/objectdb/schema.ts';
import { compare, compareWithList, textPattern } from './compare.ts';
import {
  bothPlans,
  eitherPlan,
  type IndexKey,
  type IndexPlan,
  type KeyFilter,
  planFor,
} from './indexPlan.ts';
import type { Comparison, Operator, Query } from './parseQuery.ts';
import { isList, type QueryValue } from './queryValue.ts';
import { readPath } from './readPath.ts';

export type RecordTest = (record: StoredRecord) => boolean;

/** A query bound to its arguments: the test for each record and what speeds it up. */
export interface Condition {
  readonly matches: RecordTest;
  readonly plan: IndexPlan;
  /** Classes whose records the test reads through links. */
  readonly linked: ReadonlySet<ClassRecords>;
}

export const EVERY_RECORD: Condition = { matches: () => true, plan: null, linked: new Set() };

export const bothConditions = (a: Condition, b: Condition): Condition => ({
  matches: (record) => a.matches(record) && b.matches(record),
  plan: bothPlans(a.plan, b.plan),
  linked: new Set([...a.linked, ...b.linked]),
});

interface Binding {
  readonly records: ClassRecords;
  readonly values: readonly QueryValue[];
  /** Collects the classes that the query reads through links. */
  readonly linked: Set<ClassRecords>;
}

export function bindQuery(records: ClassRecords, query: Query, values: readonly QueryValue[]): Condition {
  const binding: Binding = { records, values, linked: new Set() };
  return { matches: testOf(query, binding), plan: planOf(query, binding), linked: binding.linked };
}

function testOf(query: Query, binding: Binding): RecordTest {
  if (query.type === 'never') return () => false;
  if (query.type === 'comparison') return comparisonTest(query, binding);
  const left = testOf(query.left, binding);
  const right = testOf(query.right, binding);
  return query.type === 'and'
    ? (record) => left(record) && right(record)
    : (record) => left(record) || right(record);
}

function comparisonTest(comparison: Comparison, binding: Binding): RecordTest {
  const { path, operator } = comparison;
  const wanted = valueOf(comparison, binding);
  const read = readPath(binding.records, path, wanted === null, binding.linked);
  if (operator === 'IN') {
    if (!isList(wanted)) throw new TypeError(`query: ${path.join('.')} IN takes a list`);
    return compareWithList(read, wanted);
  }
  if (isList(wanted)) throw new TypeError(`query: ${path.join('.')} ${operator} takes one value, not a list`);
  return compare(read, operator, wanted);
}

function valueOf({ value }: Comparison, { values }: Binding): QueryValue {
  if ('literal' in value) return value.literal;
  const argument = values[value.argument];
  if (argument === undefined) throw new RangeError(`query: the argument $${value.argument} is missing`);
  return argument;
}

function planOf(query: Query, binding: Binding): IndexPlan {
  if (query.type === 'never') return [];
  if (query.type === 'comparison') return comparisonPlan(query, binding);
  const left = planOf(query.left, binding);
  // Either side can make an OR useless for the indexes, but only both sides an AND.
  if (query.type === 'or') return left && eitherPlan(left, planOf(query.right, binding));
  return bothPlans(left, planOf(query.right, binding));
}

function comparisonPlan(comparison: Comparison, binding: Binding): IndexPlan {
  const { records } = binding;
  const { path, operator } = comparison;
  const [name = '', ...rest] = path;
  const wanted = valueOf(comparison, binding);
  if (rest.length > 0 || wanted === null) return null;
  const prop = records.model.props[name]!;
  const filter = records.isIndexed(name)
    ? indexFilter(prop, operator, wanted)
    : textFilter(prop, operator, wanted);
  return filter && planFor(name, filter);
}

function indexFilter(prop: Prop, operator: Operator, wanted: NonNullable<QueryValue>): KeyFilter | null {
  return isList(wanted)
    ? { keys: new Set(wanted.map((value) => indexKey(prop, value))) }
    : keyFilter(operator, indexKey(prop, wanted));
}

function textFilter({ kind }: Prop, operator: Operator, wanted: QueryValue): KeyFilter | null {
  const isPart = kind === 'string' && (operator === 'CONTAINS' || operator === 'CONTAINS[C]');
  // Every text has an empty part.
  return isPart && wanted !== '' ? { part: textPattern(operator, String(wanted)) } : null;
}

/** The key of a bound itself always fits, since one key may stand for a whole day. */
function keyFilter(operator: Operator, bound: IndexKey): KeyFilter | null {
  if (operator === '==') return { keys: new Set([bound]) };
  if (operator === '<' || operator === '<=') return { most: bound };
  if (operator === '>' || operator === '>=') return { least: bound };
  return null;
}
