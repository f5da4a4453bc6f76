// The conditions that lists, day views and the reminder scan are built from.
import { addDays } from 'date-fns/addDays';
import { formatDateToYMD, startOfDay } from '#core/dates/day.ts';
import { DOC_STATUS } from '#core/schema/bookkeeping.ts';
import type { User } from '#core/schema/User.ts';
import type { Results } from '#platform/objectdb/Results.ts';

/** A condition that can be joined with others: a query text with the arguments that it names. */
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

/** Whole-day tasks are compared by the day text, timed ones by the instant. */
interface DayBound {
  day: string;
  time: Date;
}

/** Tasks due from the first bound to just before the second; either may be missing. */
export function scheduleCond(from?: DayBound, to?: DayBound): Condition {
  const wholeDay = ['dateOnly != nil'];
  const timed = ['dateOnly == nil'];
  const args: unknown[] = [];
  const limit = (operator: string, bound?: DayBound) => {
    if (!bound) return;
    wholeDay.push(`dateOnly ${operator} $${args.length}`);
    timed.push(`time ${operator} $${args.length + 1}`);
    args.push(bound.day, bound.time);
  };
  limit('>=', from);
  limit('<', to);
  return cond(`(${wholeDay.join(' AND ')}) OR (${timed.join(' AND ')})`, ...args);
}

export const onDayFilter = (date: Date): Condition =>
  scheduleCond(dayBound(date), dayBound(addDays(date, 1)));

export const fromDayFilter = (date: Date): Condition => scheduleCond(dayBound(date));

/** Due before the day of the date. */
export const expiredFilter = (date: Date): Condition => scheduleCond(undefined, dayBound(date));

/** Both ends included: timed tasks by the instant, whole-day tasks by the day. */
export const dateRangeFilter = (from: Date, to: Date): Condition =>
  scheduleCond(
    { day: formatDateToYMD(from), time: from },
    { day: formatDateToYMD(addDays(to, 1)), time: new Date(to.getTime() + 1) },
  );

/** A missing status counts as open. */
export const unfinishedFilter = cond('status==nil || status==1');

/** A task in no list belongs to its creator, one in a list to all who have that list. */
export const visibleToUserFilter = (user: User | null, listIds: readonly string[]): Condition =>
  cond('(categoryId==nil AND createdBy==$0) OR (categoryId!=nil AND categoryId IN $1)', user, listIds);

/** The record that the link names is there and not deleted. */
export const activeLinkFilter = (field: string): Condition =>
  cond(
    `${field} != null AND (${field}.docStatus <= $0 OR ${field}.docStatus == null)`,
    DOC_STATUS.DELETE_THRESHOLD,
  );

export const filteredUnFinishedTask = <T>(results: Results<T>): Results<T> =>
  results.filtered(unfinishedFilter.query);
export const filteredFinishedTask = <T>(results: Results<T>): Results<T> => results.filtered('status==2');
export const filteredAbandonedTask = <T>(results: Results<T>): Results<T> => results.filtered('status==3');

const dayBound = (date: Date): DayBound => ({ day: formatDateToYMD(date), time: startOfDay(date) });
