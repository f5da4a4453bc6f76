// Brings overdue tasks to today.
import { resolveTask } from '#tasks/resolveTask.ts';
import { runWrite } from '#tasks/runWrite.ts';
import type { TaskRef } from '#tasks/TaskRef.ts';
import { ok, type TaskResult } from '#tasks/TaskResult.ts';
import { isMaster } from '#tasks/taskStatus.ts';
import { moveToDay } from './moveToDay.ts';

/** Passes over tasks that repeat: their next day comes by itself. */
export function postpone(refs: readonly TaskRef[]): TaskResult {
  const today = new Date();
  runWrite(() => {
    for (const ref of refs) {
      const resolved = resolveTask(ref);
      if (resolved?.kind !== 'entity' || resolved.task.repeat || isMaster(resolved.task)) continue;
      moveToDay(resolved.task, today);
    }
  });
  return ok();
}
