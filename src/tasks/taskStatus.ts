// What can be read from the state of a task.
import { TaskStatus } from '#core/schema/Task.ts';

export { TaskStatus };

interface WithStatus {
  readonly status?: number | null;
}

type SubTasks = readonly WithStatus[] | null | undefined;

export const isMaster = (task: WithStatus): boolean => task.status === TaskStatus.RecurringSource;

/** A missing status counts as open. */
export const isOpen = ({ status }: WithStatus): boolean => status == null || status === TaskStatus.Normal;

/** A tap on the status mark: open tasks are finished, all others opened again. */
export const nextToggleStatus = (status: number | null | undefined) =>
  isOpen({ status }) ? TaskStatus.Finished : TaskStatus.Normal;

/** How many check items are finished, of how many. */
export function getCheckListInfo(subTasks: SubTasks): [finished: number, total: number] {
  const all = subTasks ?? [];
  return [all.filter(({ status }) => status === TaskStatus.Finished).length, all.length];
}

/** 0 to 1, for the ring of the status mark. */
export function getTaskStatusProgress(task: WithStatus & { readonly subTasks?: SubTasks }): number {
  if (task.status === TaskStatus.Finished) return 1;
  const [finished, total] = getCheckListInfo(task.subTasks);
  return total === 0 ? 0 : finished / total;
}
