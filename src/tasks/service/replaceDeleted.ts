// For words that were written on a task while another device deleted it: they need a task to stand on.
import { queryEasyTaskListDoc } from '#core/records/taskListDocs.ts';
import { isDeleted } from '#core/schema/bookkeeping.ts';
import type { Task } from '#core/schema/Task.ts';
import { currentOwner } from '#core/shared/SharedCommon.ts';
import { RepeatType } from '#core/dates/repeat/repeatInfo.ts';
import { outsideSeries } from '#tasks/recurring/changeTask.ts';
import { createTaskFromCopy } from '#tasks/recurring/createTask.ts';
import { runWrite } from '#tasks/runWrite.ts';
import { taskEvents } from '#tasks/taskEvents.ts';
import { ok, TASK_NOT_FOUND, type TaskResult } from '#tasks/TaskResult.ts';
import { isMaster, TaskStatus } from '#tasks/taskStatus.ts';

/**
 * Stores a single task that says what the deleted one said. That one stays deleted, with its series if it had one. With a
 * list that the user has lost, it was removed altogether; the record still tells what it held.
 */
export function replaceDeleted(deleted: Task): TaskResult<Task> {
  const { realm, user } = currentOwner();
  const isThere = deleted.isValid() && !isDeleted(deleted.docStatus);
  // Somebody else may have signed in.
  if (isThere || !realm.hasHeld(deleted)) return TASK_NOT_FOUND;
  const { categoryId, subCategoryId } = deleted;
  // It may have gone with its list. Then the inbox has room.
  const list = categoryId ? queryEasyTaskListDoc(categoryId) : null;
  const subList = list && subCategoryId ? queryEasyTaskListDoc(subCategoryId) : null;
  return runWrite((tx) => {
    const task = createTaskFromCopy(realm, deleted, {
      ...outsideSeries,
      repeat: RepeatType.None,
      status: isMaster(deleted) ? TaskStatus.Normal : deleted.status,
      categoryId: list?._id ?? null,
      subCategoryId: subList?._id ?? null,
      createdBy: user,
    });
    tx.afterCommit(() => taskEvents.emit({ type: 'created', taskId: task._id }));
    return ok(task);
  });
}
