// A list, or a sub-list of one.
import { model } from '#platform/objectdb/model.ts';
import { int, link, list, objectId, opt, text } from '#platform/objectdb/schema.ts';
import { bookkeeping, owned, strictStamps } from './bookkeeping.ts';

export const TASK_LIST_TITLE_MAX_LENGTH = 60;

/** `type` of a sub-list; a list has none. */
export const SUB_LIST = 1;

export class TaskCategory extends model('TaskCategory', {
  _id: objectId,
  title: text,
  /** Former membership; a task names its list in `categoryId`. */
  items: list(link('TaskV1')),
  status: opt(int),
  type: opt(int),
  remark: opt(text),
  /** Former sub-lists; a sub-list names its list in `mainListId`. */
  subCategory: list(link('TaskCategory')),
  /** Missing: the creation time in epoch milliseconds. */
  sorted: opt(int),
  mainListId: opt(text),
  ...owned,
  ...strictStamps,
  ...bookkeeping,
}) {}

declare module '#platform/objectdb/schema.ts' {
  interface Classes {
    TaskCategory: TaskCategory;
  }
}
