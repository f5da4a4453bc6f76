// Query conditions as values that can be joined: a query text with the arguments that it names.
import type { Results } from '#platform/objectdb/Results.ts';

export interface Condition {
  query: string;
  args: readonly unknown[];
}

export const cond = (query: string, ...args: unknown[]): Condition => ({ query, args });

export function andCond(...conditions: Condition[]): Condition {
  const all: unknown[] = [];
  const parts = conditions.map(({ query, args }) => {
    const part = `(${renumber(query, all.length)})`;
    all.push(...args);
    return part;
  });
  return { query: parts.join(' AND '), args: all };
}

export const filterBy = <T>(results: Results<T>, { query, args }: Condition): Results<T> =>
  results.filtered(query, ...args);

/** All placeholders at once: one after the other would move some of them twice. */
const renumber = (query: string, by: number) =>
  query.replace(/\$(\d+)/g, (_, digits: string) => `$${Number(digits) + by}`);
