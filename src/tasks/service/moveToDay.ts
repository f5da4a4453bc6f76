// Puts a task on another day, at the clock time that it has.
import { combineDate } from '#core/dates/day.ts';
import { getStableTaskDate } from '#core/dates/taskDay.ts';
import { currentOwner } from '#core/shared/SharedCommon.ts';
import type { Task } from '#core/schema/Task.ts';
import { updateTimeOnly } from '#tasks/recurring/changeTask.ts';

/** A task without a date gets the clock time of now. */
export function moveToDay(task: Task, day: Date): void {
  const clock = getStableTaskDate(task.time, task.dateOnly) ?? new Date();
  updateTimeOnly(currentOwner().realm, task, combineDate(day, clock));
}
