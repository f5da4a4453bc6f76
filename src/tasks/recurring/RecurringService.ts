// What can be done to a series as a whole.
import { endOfDay, formatDateToYMD, moveDays, startOfDay } from '#core/dates/day.ts';
import { getStableTaskDate } from '#core/dates/taskDay.ts';
import { queryModel } from '#core/records/recordLayer.ts';
import { deleteRecurringTaskDoc, updateRecurringTaskDoc } from '#core/records/recurringTaskDocs.ts';
import { currentOwner } from '#core/shared/SharedCommon.ts';
import { deleteTaskDoc } from '#core/records/taskDocs.ts';
import { isDeleted } from '#core/schema/bookkeeping.ts';
import { RecurringTask } from '#core/schema/RecurringTask.ts';
import { runWrite } from '#tasks/runWrite.ts';
import { taskEvents } from '#tasks/taskEvents.ts';
import { MASTER_MISSING, ok, RULE_NOT_FOUND, type TaskResult } from '#tasks/TaskResult.ts';
import { isOpen, TaskStatus } from '#tasks/taskStatus.ts';
import { updateTaskStatusPure } from './changeTask.ts';
import { createNextTask, occurrencesOf } from './recurringEngine.ts';

export const RecurringService = { finishUntilYesterday, deleteRuleKeepTasks };

/** Finishes the open occurrences before today. Days up to yesterday that are not stored show as finished from now on. */
function finishUntilYesterday(ruleId: string): TaskResult<{ finishedTaskIds: string[] }> {
  const rule = queryModel(RecurringTask, ruleId);
  if (!rule) return RULE_NOT_FOUND;
  const master = rule.task;
  if (!master || isDeleted(master.docStatus)) return MASTER_MISSING;
  const { realm } = currentOwner();
  const today = startOfDay(new Date());
  const yesterday = moveDays(today, -1);
  const isPast = (date: Date | null) => date !== null && date < today;
  return runWrite((tx) => {
    updateRecurringTaskDoc(rule, {
      finishBeforeDate: endOfDay(yesterday),
      finishBeforeDateOnly: formatDateToYMD(yesterday),
    });
    const finished = occurrencesOf(realm, ruleId)
      .filter((task) => isOpen(task) && isPast(getStableTaskDate(task.time, task.dateOnly)))
      .map((task) => ({ task, from: task.status }));
    for (const { task } of finished) updateTaskStatusPure(task, TaskStatus.Finished);
    createNextTask(realm, master, yesterday);
    for (const { task, from } of finished) {
      const change = { taskId: task._id, from, to: TaskStatus.Finished, batch: true } as const;
      tx.afterCommit(() => taskEvents.emit({ type: 'statusChanged', ...change }));
    }
    return ok({ finishedTaskIds: finished.map(({ task }) => task._id) });
  });
}

/** Removes the rule and its master. The stored occurrences stay as they are. */
function deleteRuleKeepTasks(ruleId: string): TaskResult {
  const rule = queryModel(RecurringTask, ruleId);
  if (!rule) return RULE_NOT_FOUND;
  runWrite(() => {
    if (rule.task) deleteTaskDoc(rule.task);
    deleteRecurringTaskDoc(rule);
  });
  return ok();
}
