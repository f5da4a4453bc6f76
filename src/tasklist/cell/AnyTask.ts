import type { Task } from '#core/schema/Task.ts';
import type { ShownTask } from '#tasks/observers/DayLists.ts';

/** What a row can show: a live task, a plain copy of one, or an occurrence that is not stored yet. */
export type AnyTask = Task | ShownTask;
