// Brings overdue tasks to today.
import { combineDate } from '#core/dates/day.ts';
import { getStableTaskDate } from '#core/dates/taskDay.ts';
import type { Task } from '#core/schema/Task.ts';
import { currentOwner } from '#core/shared/SharedCommon.ts';
import type { TaskRef } from '#tasks/TaskRef.ts';
import { ok, type TaskResult } from '#tasks/TaskResult.ts';
import { updateTimeOnly } from '#tasks/recurring/changeTask.ts';
import { resolveTask } from '#tasks/resolveTask.ts';
import { runWrite } from '#tasks/runWrite.ts';
import { isMaster } from '#tasks/taskStatus.ts';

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

/** Puts the task on another day, at the clock time that it has; without a date at that of now. */
export function moveToDay(task: Task, day: Date): void {
  const clock = getStableTaskDate(task.time, task.dateOnly) ?? new Date();
  updateTimeOnly(currentOwner().realm, task, combineDate(day, clock));
}
