// A query bound to its arguments: the test for each record and what speeds it up.
import type { ClassRecords } from '#platform/objectdb/records/ClassRecords.ts';
import { bothPlans, eitherPlan, type IndexPlan } from './indexPlan.ts';
import type { Row } from '#platform/objectdb/records/Row.ts';

export type RowTest = (row: Readonly<Row>) => boolean;

export interface Condition {
  readonly matches: RowTest;
  readonly plan: IndexPlan;
  /** Classes whose records the test reads through links. */
  readonly linked: ReadonlySet<ClassRecords>;
}

const NO_CLASSES: ReadonlySet<ClassRecords> = new Set();

export const EVERY_RECORD: Condition = { matches: () => true, plan: null, linked: NO_CLASSES };
export const NO_RECORD: Condition = { matches: () => false, plan: [], linked: NO_CLASSES };

export const bothConditions = (a: Condition, b: Condition): Condition => ({
  matches: (row) => a.matches(row) && b.matches(row),
  plan: bothPlans(a.plan, b.plan),
  linked: a.linked.union(b.linked),
});

export const eitherCondition = (a: Condition, b: Condition): Condition => ({
  matches: (row) => a.matches(row) || b.matches(row),
  plan: eitherPlan(a.plan, b.plan),
  linked: a.linked.union(b.linked),
});
