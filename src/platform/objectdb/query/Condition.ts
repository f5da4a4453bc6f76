// A query bound to its arguments: the test for each record and what speeds it up.
import type { ClassRecords } from '#platform/objectdb/records/ClassRecords.ts';
import type { Row } from '#platform/objectdb/records/Row.ts';
import { bothPlans, type IndexPlan } from './indexPlan.ts';

export type RowTest = (row: Readonly<Row>) => boolean;

export interface Condition {
  readonly matches: RowTest;
  readonly plan: IndexPlan;
  /** Classes whose records the test reads through links. */
  readonly linked: ReadonlySet<ClassRecords>;
}

export const EVERY_RECORD: Condition = { matches: () => true, plan: null, linked: new Set() };

export const bothConditions = (a: Condition, b: Condition): Condition => ({
  matches: (row) => a.matches(row) && b.matches(row),
  plan: bothPlans(a.plan, b.plan),
  linked: new Set([...a.linked, ...b.linked]),
});
