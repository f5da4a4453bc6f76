// Tasks in a table with the columns of the real class: what both SQLite peers share.
import { Task } from '#core/schema/Task.ts';
import { LIST_IDS, type SampleTask, USER_ID, type Week } from './sampleTasks.ts';

/**
 * SETUP, INSERT and cellsOf all follow this one order, so each value lands in its own column.
 */
const columns = Object.keys(Task.props);

export const SETUP = `
  CREATE TABLE IF NOT EXISTS tasks (${columns.map((name) => (name === '_id' ? '_id TEXT PRIMARY KEY' : name)).join()});
  CREATE INDEX IF NOT EXISTS byDay ON tasks (dateOnly, time);
  CREATE INDEX IF NOT EXISTS byTime ON tasks (time);
  CREATE INDEX IF NOT EXISTS bySeries ON tasks (recurringTaskId);
`;
export const INSERT = `INSERT INTO tasks (${columns.join()}) VALUES (${columns.map(() => '?').join()})`;
export const RENAME = 'UPDATE tasks SET title = ? WHERE _id = ?';
export const SELECT_ALL = 'SELECT * FROM tasks';

/**
 * In SQL a comparison with NULL is not true, so without the IS NULL parts tasks that lack a status
 * would drop out.
 */
const PRESENT = '(docStatus <= 90 OR docStatus IS NULL) AND (status IS NULL OR status != 9)';
/**
 * The question marks are filled in the order of weekArguments. The lists come as one JSON text
 * that json_each unfolds, so the statement stays the same for any number of lists.
 */
export const SELECT_WEEK = `SELECT * FROM tasks WHERE ${PRESENT}
  AND ((dateOnly IS NOT NULL AND dateOnly >= ? AND dateOnly < ?) OR (dateOnly IS NULL AND time >= ? AND time < ?))
  AND ((categoryId IS NULL AND createdBy = ?) OR categoryId IN (SELECT value FROM json_each(?)))`;
export const SEARCH = `SELECT * FROM tasks WHERE ${PRESENT}
  AND createdBy = ? AND (title LIKE ? OR detail LIKE ?) AND recurringTaskId IS NULL`;

type Cell = null | number | string;

const listIds = JSON.stringify(LIST_IDS);

export const weekArguments = ({ firstDay, endDay, start, end }: Week): Cell[] => [
  firstDay,
  endDay,
  start.getTime(),
  end.getTime(),
  USER_ID,
  listIds,
];

/**
 * The text is given twice, for title and detail. A percent sign or underscore in it would act as a
 * wildcard.
 */
export const searchArguments = (text: string): Cell[] => [USER_ID, `%${text}%`, `%${text}%`];

export const cellsOf = (task: SampleTask): Cell[] =>
  columns.map((name) => toCell((task as Readonly<Record<string, unknown>>)[name]));

/**
 * Turns a value into one that both SQLite drivers can bind: a Date becomes milliseconds, as in
 * weekArguments, true becomes 1, and an object such as syncInfo becomes JSON.
 */
function toCell(value: unknown): Cell {
  if (value === undefined || value === null) return null;
  if (typeof value === 'number' || typeof value === 'string') return value;
  if (value instanceof Date) return value.getTime();
  return typeof value === 'boolean' ? Number(value) : JSON.stringify(value);
}
