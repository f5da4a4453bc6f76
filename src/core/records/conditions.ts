// Query conditions as values that can be joined: a query text with the arguments that it names.
import type { Results } from '#platform/objectdb/Results.ts';

export interface Condition {
  query: string;
  args: readonly unknown[];
}

export const cond = (query: string, ...args: unknown[]): Condition => ({ query, args });

export const andCond = (...conditions: Condition[]): Condition => ({
  query: conditions
    .map(({ query }, i) => `(${renumber(query, argumentsBefore(conditions, i))})`)
    .join(' AND '),
  args: conditions.flatMap(({ args }) => args),
});

export const filterBy = <T>(results: Results<T>, { query, args }: Condition): Results<T> =>
  results.filtered(query, ...args);

const argumentsBefore = (conditions: Condition[], end: number) =>
  conditions.slice(0, end).reduce((count, { args }) => count + args.length, 0);

/** All placeholders at once: one after the other would move some of them twice. */
const renumber = (query: string, by: number) =>
  query.replace(/\$(\d+)/g, (_, digits: string) => `$${Number(digits) + by}`);
