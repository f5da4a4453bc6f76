// Stores occurrences that are about to be shown or changed as tasks of their own.
import type { Task } from '#core/schema/Task.ts';
import { materializeInTx } from '#tasks/resolveTask.ts';
import { runWrite } from '#tasks/runWrite.ts';
import type { TaskRef } from '#tasks/TaskRef.ts';
import { ok, TASK_NOT_FOUND, type TaskResult } from '#tasks/TaskResult.ts';

export function materialize(ref: TaskRef): TaskResult<Task> {
  const task = runWrite(() => materializeInTx(ref));
  return task ? ok(task) : TASK_NOT_FOUND;
}

/** One answer for each reference; null where there is no such task. */
export const materializeMany = (refs: readonly TaskRef[]): TaskResult<(Task | null)[]> =>
  ok(runWrite(() => refs.map((ref) => materializeInTx(ref))));
