// Rows to show: plain copies that stay as they are when their records change.
import type { Plain } from '#core/records/plainData.ts';
import type { Task } from '#core/schema/Task.ts';

export type TaskSnapshot = Plain<Task>;

/** A record gives the same frozen copy until it changes, so that rows can be compared by identity. */
export const snapshotAllTasks = (tasks: Iterable<Task>): TaskSnapshot[] =>
  Array.from(tasks, (task) => task.toPlain() as TaskSnapshot);
