import { TaskStatus } from '#tasks/taskStatus.ts';

/** What a status mark says to a screen reader. */
export function statusLabel({ title, status }: { title: string; status?: number | null }): string {
  if (status === TaskStatus.Finished) return `${title}已完成`;
  return status === TaskStatus.Abandoned ? `${title}已放弃` : `${title}未完成`;
}
