// Deletes a task, and of a series as much as the user chose.
import { startOfDay } from '#core/dates/day.ts';
import { getStableTaskDate } from '#core/dates/taskDay.ts';
import type { RecurringTask } from '#core/schema/RecurringTask.ts';
import type { Task } from '#core/schema/Task.ts';
import { dayShiftOf, localDayOf } from '#core/series/generatedDay.ts';
import { currentOwner } from '#core/shared/SharedCommon.ts';
import type { TaskRef } from '#tasks/TaskRef.ts';
import { ok, TASK_NOT_FOUND, type TaskResult } from '#tasks/TaskResult.ts';
import { deleteOneTask } from '#tasks/recurring/changeTask.ts';
import { addDeleteDateToRecurringTaskDateRecord } from '#tasks/recurring/dateRecords.ts';
import { getRecurringTasks } from '#tasks/recurring/derivedTasks.ts';
import { deleteCurrentAndFollowingRecurringTasks, deleteSeries } from '#tasks/recurring/endSeries.ts';
import { createNextTaskAndNow, occurrenceDayOf } from '#tasks/recurring/recurringEngine.ts';
import { type ResolvedTask, resolveTask } from '#tasks/resolveTask.ts';
import { runWrite } from '#tasks/runWrite.ts';
import { taskEvents } from '#tasks/taskEvents.ts';
import { isMaster } from '#tasks/taskStatus.ts';

/** How much of a series a deletion takes. */
export const DeleteScope = {
  This: 'this',
  ThisAndFollowing: 'thisAndFollowing',
  All: 'all',
} as const;
export type DeleteScope = (typeof DeleteScope)[keyof typeof DeleteScope];

export function deleteTask(ref: TaskRef, scope: DeleteScope = DeleteScope.This): TaskResult {
  const resolved = resolveTask(ref);
  if (!resolved) return TASK_NOT_FOUND;
  const taskIds = resolved.kind === 'entity' ? [resolved.task._id] : [];
  runWrite((tx) => {
    deleteInScope(resolved, scope);
    tx.afterCommit(() => taskEvents.emit({ type: 'deleted', taskIds }));
  });
  return ok();
}

function deleteInScope(resolved: ResolvedTask, scope: DeleteScope): void {
  const { realm } = currentOwner();
  const { task } = resolved;
  const rule = task.repeat ? getRecurringTasks(realm, task) : null;
  const date = getStableTaskDate(task.time, task.dateOnly);
  if (rule && scope === DeleteScope.All) deleteSeries(realm, rule);
  else if (rule && date && scope === DeleteScope.ThisAndFollowing) {
    deleteCurrentAndFollowingRecurringTasks(realm, rule, date);
  } else if (resolved.kind === 'entity') deleteStored(resolved.task, rule);
  else if (rule && date)
    addDeleteDateToRecurringTaskDateRecord(rule, startOfDay(date), { derivedTime: date });
}

function deleteStored(task: Task, rule: RecurringTask | null): void {
  const { realm } = currentOwner();
  const day = occurrenceDayOf(task);
  if (rule && day && !isMaster(task)) {
    // The next occurrences take its place.
    createNextTaskAndNow(realm, task);
    // The mark that it was stored goes when another device takes the series elsewhere, which may bring it back.
    addDeleteDateToRecurringTaskDateRecord(rule, localDayOf(day, dayShiftOf(rule)));
  }
  deleteOneTask(realm, task);
}
