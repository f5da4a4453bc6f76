// New tasks. One that repeats becomes the first occurrence of a series.
import type { RepeatInfo } from '#core/dates/repeat/repeatInfo.ts';
import { currentOwner } from '#core/shared/SharedCommon.ts';
import type { NewTask } from '#core/records/taskDocs.ts';
import type { Task } from '#core/schema/Task.ts';
import { createMasterTaskFromFirstTask } from '#tasks/recurring/createSeries.ts';
import { createTaskDocEnhance } from '#tasks/recurring/createTask.ts';
import { runWrite } from '#tasks/runWrite.ts';
import { taskEvents } from '#tasks/taskEvents.ts';
import { ok, type TaskResult } from '#tasks/TaskResult.ts';
import { refuseRepeat } from './setSchedule.ts';

interface CreateInput {
  task: NewTask;
  /** How it repeats, beyond the code that the task itself has. */
  repeatInfo?: Partial<RepeatInfo> | null;
  /** The last day of the repeat. */
  endDate?: Date | null;
}

export function create({ task: data, repeatInfo, endDate }: CreateInput): TaskResult<Task> {
  const refusal = refuseRepeat(data.repeat, data.time, endDate);
  if (refusal) return refusal;
  return runWrite((tx) => {
    const task = createTaskDocEnhance(data);
    if (task.repeat) createMasterTaskFromFirstTask(currentOwner().realm, task, { repeatInfo, endDate });
    tx.afterCommit(() => taskEvents.emit({ type: 'created', taskId: task._id }));
    return ok(task);
  });
}
