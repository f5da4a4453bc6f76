// The states of a task, as its `status` keeps them.
export const TaskStatus = {
  Normal: 1,
  Finished: 2,
  Abandoned: 3,
  /** The master task of a recurring series: a template that no list shows. */
  RecurringSource: 9,
} as const;
export type TaskStatus = (typeof TaskStatus)[keyof typeof TaskStatus];
