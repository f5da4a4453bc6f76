// The frame of the operations that change one task: finds it, or stores its occurrence, and changes it.
import type { Task } from '#core/schema/Task.ts';
import type { TaskRef } from '#tasks/TaskRef.ts';
import { ok, TASK_NOT_FOUND, type TaskResult } from '#tasks/TaskResult.ts';
import { materializeInTx } from '#tasks/resolveTask.ts';
import { runWrite, type WriteTx } from '#tasks/runWrite.ts';
import { taskEvents } from '#tasks/taskEvents.ts';

export const writeTask = (ref: TaskRef, change: (task: Task, tx: WriteTx) => void): TaskResult<Task> =>
  runWrite((tx) => {
    const task = materializeInTx(ref);
    if (!task) return TASK_NOT_FOUND;
    change(task, tx);
    return ok(task);
  });

export function tellUpdated(tx: WriteTx, { _id: taskId }: Task, fields: readonly string[]): void {
  tx.afterCommit(() => taskEvents.emit({ type: 'updated', taskId, fields }));
}

/** Stores an occurrence that is about to be shown or changed as a task of its own. */
export function materialize(ref: TaskRef): TaskResult<Task> {
  const task = runWrite(() => materializeInTx(ref));
  return task ? ok(task) : TASK_NOT_FOUND;
}

/** One answer for each reference; null where there is no such task. */
export const materializeMany = (refs: readonly TaskRef[]): TaskResult<(Task | null)[]> =>
  ok(runWrite(() => refs.map((ref) => materializeInTx(ref))));
