// Finishing, abandoning and reopening tasks.
import { currentOwner } from '#core/shared/SharedCommon.ts';
import { updateTaskDoc } from '#core/records/taskDocs.ts';
import type { Task } from '#core/schema/Task.ts';
import { updateTaskStatusPure } from '#tasks/recurring/changeTask.ts';
import { createNextTaskAndNow } from '#tasks/recurring/recurringEngine.ts';
import { syncTaskNotificationAfterCommit } from '#tasks/reminders/syncTaskNotificationAfterCommit.ts';
import { materializeInTx, resolveTask } from '#tasks/resolveTask.ts';
import { runWrite, type WriteTx } from '#tasks/runWrite.ts';
import { taskEvents } from '#tasks/taskEvents.ts';
import type { TaskRef } from '#tasks/TaskRef.ts';
import {
  MASTER_STATUS_FIXED,
  ok,
  STATUS_INVALID,
  TASK_NOT_FOUND,
  type TaskResult,
} from '#tasks/TaskResult.ts';
import { isMaster, nextToggleStatus, TaskStatus } from '#tasks/taskStatus.ts';

const isSettable = (status: number) =>
  status === TaskStatus.Normal || status === TaskStatus.Finished || status === TaskStatus.Abandoned;

export const refersToMaster = (ref: TaskRef) => {
  const resolved = resolveTask(ref);
  return resolved !== null && isMaster(resolved.task);
};

export function setStatus(ref: TaskRef, status: number): TaskResult<Task> {
  if (!isSettable(status)) return STATUS_INVALID;
  if (refersToMaster(ref)) return MASTER_STATUS_FIXED;
  const task = runWrite((tx) => setStatusInTx(tx, ref, status));
  return task ? ok(task) : TASK_NOT_FOUND;
}

/** Passes over masters and tasks that are gone. */
export function setStatusMany(refs: readonly TaskRef[], status: number): TaskResult<Task[]> {
  if (!isSettable(status)) return STATUS_INVALID;
  return runWrite((tx) => {
    const tasks = refs
      .filter((ref) => !refersToMaster(ref))
      .map((ref) => setStatusInTx(tx, ref, status, { batch: true }));
    return ok(tasks.filter((task) => task !== null));
  });
}

export function toggleStatus(ref: TaskRef): TaskResult<Task> {
  const resolved = resolveTask(ref);
  return resolved ? setStatus(ref, nextToggleStatus(resolved.task.status)) : TASK_NOT_FOUND;
}

interface StatusOptions {
  /** Finishing or reopening the task does the same to its check items. */
  syncSubTasks?: boolean;
  /** One of many changes: nothing sounds or shakes. */
  batch?: boolean;
}

export function setStatusInTx(
  tx: WriteTx,
  ref: TaskRef,
  status: number,
  { syncSubTasks = true, batch = false }: StatusOptions = {},
): Task | null {
  const resolved = resolveTask(ref);
  const from = resolved?.task.status ?? null;
  if (resolved?.kind === 'entity' && from === status) return resolved.task;
  const task = materializeInTx(ref);
  if (!task) return null;
  // The next occurrences take the place of the one that is done.
  if (task.repeat && status !== TaskStatus.Normal) createNextTaskAndNow(currentOwner().realm, task);
  if (syncSubTasks) updateTaskStatusPure(task, status);
  else {
    updateTaskDoc(task, { status });
    syncTaskNotificationAfterCommit(tx, task._id);
  }
  const change = { taskId: task._id, from, to: status, ...(batch && { batch }) };
  tx.afterCommit(() => taskEvents.emit({ type: 'statusChanged', ...change }));
  return task;
}
