// One way to keep tasks. Reads give a sum over the tasks that they found, so that every task is really looked at and all
// peers can be checked against each other.
import type { SampleTask, Week } from './sampleTasks.ts';

type Eventually<T> = T | Promise<T>;

export interface Peer {
  /** Makes an empty store and saves the tasks. */
  fill(tasks: readonly SampleTask[]): Eventually<void>;
  close(): Eventually<void>;
  /** Opens what was closed and reads every task. */
  open(): Eventually<number>;
  /** The visible tasks of a week. */
  findWeek(week: Week): Eventually<number>;
  search(text: string): Eventually<number>;
  /** Keeps the tasks of these weeks at hand. */
  watch(weeks: readonly Week[]): Eventually<void>;
  /** Renames a task of the first watched week, brings all watched weeks up to date and saves. */
  rename(title: string): Eventually<void>;
  insert(tasks: readonly SampleTask[]): Eventually<void>;
}

interface Summed {
  title: string;
  status: number | null;
}

export function sumOf(tasks: Iterable<Summed>): number {
  let sum = 0;
  for (const { title, status } of tasks) sum += title.length + (status ?? 0);
  return sum;
}
