// For words that were written on a task while another device deleted it: they need a task to stand on.
import { idOfOwn } from '#core/records/hashedId.ts';
import { copyOfCheck, queryTaskDoc } from '#core/records/taskDocs.ts';
import { queryEasyTaskListDoc } from '#core/records/taskListDocs.ts';
import { isDeleted } from '#core/schema/bookkeeping.ts';
import type { Task } from '#core/schema/Task.ts';
import { currentOwner } from '#core/shared/SharedCommon.ts';
import { RepeatType } from '#core/dates/repeat/repeatInfo.ts';
import { newObjectId } from '#platform/objectdb/objectId.ts';
import { hasGivenWay } from '#sync/records/giveWay.ts';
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
  const isLost = !deleted.isValid() || hasGivenWay(deleted);
  const _id = isLost && user ? idOfOwn(deleted._id, user._id) : newObjectId();
  const kept = queryTaskDoc(_id);
  if (kept) return ok(kept);
  return runWrite((tx) => {
    const task = createTaskFromCopy(realm, deleted, {
      _id,
      ...outsideSeries,
      repeat: RepeatType.None,
      status: isMaster(deleted) ? TaskStatus.Normal : deleted.status,
      categoryId: list?._id ?? null,
      subCategoryId: subList?._id ?? null,
      createdBy: user,
    });
    // What this account sent of it before, also from another device, comes back from the server, which makes the same task of it.
    if (isLost) {
      const subTasks = deleted.subTasks.map(copyOfCheck);
      Object.assign(task, { subTasks, changeTimes: { whole: 0, ...deleted.changeTimes } });
    }
    tx.afterCommit(() => taskEvents.emit({ type: 'created', taskId: task._id }));
    return ok(task);
  });
}
