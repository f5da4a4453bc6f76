// A task, a stored occurrence of a series, or the master task that a series copies.
import { model } from '#platform/objectdb/model.ts';
import {
  bool,
  date,
  dictionary,
  double,
  embedded,
  indexed,
  int,
  link,
  list,
  type Mixed,
  objectId,
  opt,
  text,
} from '#platform/objectdb/schema.ts';
import { bookkeeping, looseStamps, owned } from './bookkeeping.ts';

/** The states of a task, as its `status` keeps them. */
export const TaskStatus = {
  Normal: 1,
  Finished: 2,
  Abandoned: 3,
  /** The master task of a recurring series: a template that no list shows. */
  RecurringSource: 9,
} as const;
export type TaskStatus = (typeof TaskStatus)[keyof typeof TaskStatus];

/** When a task or an anniversary rings. */
export interface ReminderConfig {
  type?: number;
  data?: Mixed;
  time?: Mixed;
  title?: string | null;
  reminderDate?: Date | null;
}

export class Task extends model('TaskV1', {
  _id: objectId,
  title: text,
  /** Missing counts as open. */
  status: opt(int),
  /** Older form of `tagId`, which is read first. */
  tag: link('Tag'),
  tagId: opt(text),
  repeat: int,
  recurringTaskId: indexed(opt(text)),
  detail: opt(text),
  /** 0 neither, 1 urgent, 2 important, 3 both. */
  level: int,
  /** A whole-day task holds the local end of its day, a timed one its minute. */
  time: indexed(opt(date)),
  isWhole: opt(bool),
  finishedDate: opt(date),
  reminderConfig: dictionary<ReminderConfig>(),
  remindId: opt(text),
  subTasks: list(embedded('SubTask')),
  anniversaryId: opt(text),
  /** Empty for a task in no list. */
  categoryId: indexed(opt(text)),
  subCategoryId: opt(text),
  attachment: list(text),
  sorted: opt(int),
  /** Epoch milliseconds, as is `sortCreatedAt`. */
  sortTime: opt(int),
  sortCreatedAt: opt(int),
  /** Place within a group of equal sort times. */
  sortRank: opt(double),
  finishedAt: opt(date),
  abandonedAt: opt(date),
  /** A stored occurrence: the local start of the day that it was generated for. */
  generatedAt: opt(date),
  generatedDateOnly: opt(text),
  /** The zone that a timed task was made in. */
  timezone: opt(text),
  timezoneMode: opt(text),
  /** "YYYY-MM-DD" of a whole-day task; empty for all others. */
  dateOnly: indexed(opt(text)),
  ...owned,
  updatedBy: link('User'),
  ...looseStamps,
  ...bookkeeping,
}) {}

declare module '#platform/objectdb/schema.ts' {
  interface Classes {
    TaskV1: Task;
  }
}
