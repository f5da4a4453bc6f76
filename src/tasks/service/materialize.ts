// Stores occurrences that are about to be shown or changed as tasks of their own.
import type { Task } from '#core/schema/Task.ts';
import { materializeInTx } from '../resolveTask.ts';
import { runWrite } from '../runWrite.ts';
import type { TaskRef } from '../TaskRef.ts';
import { ok, TASK_NOT_FOUND, type TaskResult } from '../TaskResult.ts';

export function materialize(ref: TaskRef): TaskResult<Task> {
  const task = runWrite(() => materializeInTx(ref));
  return task ? ok(task) : TASK_NOT_FOUND;
}

/** One answer for each reference; null where there is no such task. */
export const materializeMany = (refs: readonly TaskRef[]): TaskResult<(Task | null)[]> =>
  ok(runWrite(() => refs.map((ref) => materializeInTx(ref))));
