// The check items of a task. When the last open one is ticked the task is finished, with an open one it is open again.
import { currentOwner } from '#core/shared/SharedCommon.ts';
import { copyOfCheck, updateTaskDoc, type CheckItem } from '#core/records/taskDocs.ts';
import type { Task } from '#core/schema/Task.ts';
import { newObjectId } from '#platform/objectdb/objectId.ts';
import { copyOfItem } from '#tasks/recurring/createTask.ts';
import { updateDeriveTasks } from '#tasks/recurring/derivedTasks.ts';
import { resolveTask } from '#tasks/resolveTask.ts';
import type { WriteTx } from '#tasks/runWrite.ts';
import type { TaskRef } from '#tasks/TaskRef.ts';
import { SUB_TASK_EMPTY, SUB_TASK_NOT_FOUND, TASK_NOT_FOUND, type TaskResult } from '#tasks/TaskResult.ts';
import { isMaster, nextToggleStatus, TaskStatus } from '#tasks/taskStatus.ts';
import { setStatusInTx } from './setStatus.ts';
import { tellUpdated, writeTask } from './writeTask.ts';

export function addSubTask(ref: TaskRef, title: string): TaskResult<Task> {
  if (!title.trim()) return SUB_TASK_EMPTY;
  const now = new Date();
  const added = { subId: newObjectId(), title, status: TaskStatus.Normal, createdAt: now, updatedAt: now };
  return changeList(ref, (items) => [...items, added]);
}

export const updateSubTask = (ref: TaskRef, subId: string, title: string): TaskResult<Task> =>
  title.trim()
    ? changeItem(ref, subId, (item) => [{ ...item, title, updatedAt: new Date() }], false)
    : SUB_TASK_EMPTY;

/** Without a status the item is toggled. */
export const setSubTaskStatus = (ref: TaskRef, subId: string, status?: number | null): TaskResult<Task> =>
  changeItem(ref, subId, (item) => [
    { ...item, status: status ?? nextToggleStatus(item.status), updatedAt: new Date() },
  ]);

export const removeSubTask = (ref: TaskRef, subId: string): TaskResult<Task> =>
  changeItem(ref, subId, () => []);

/** Puts what `edit` gives in the place of the item. */
function changeItem(
  ref: TaskRef,
  subId: string,
  edit: (item: CheckItem) => CheckItem[],
  isFollowed = true,
): TaskResult<Task> {
  const resolved = resolveTask(ref);
  if (!resolved) return TASK_NOT_FOUND;
  // Storing an occurrence gives its items new ids: from here on the item goes by its place.
  const place = resolved.task.subTasks.findIndex((item) => item.subId === subId);
  if (place < 0) return SUB_TASK_NOT_FOUND;
  const change = (items: readonly CheckItem[]) =>
    items.flatMap((item, i) => (i === place ? edit(item) : [item]));
  return changeList(ref, change, isFollowed);
}

const changeList = (
  ref: TaskRef,
  change: (items: readonly CheckItem[]) => CheckItem[],
  isFollowed = true,
): TaskResult<Task> =>
  writeTask(ref, (task, tx) => {
    const before = task.subTasks.map(copyOfCheck);
    updateTaskDoc(task, { subTasks: change(before) });
    if (isMaster(task)) changeListsOfOccurrences(task, before);
    else if (isFollowed && task.subTasks.length > 0) followItems(tx, task);
    tellUpdated(tx, task, ['subTasks']);
  });

const findItem = (items: readonly CheckItem[], subId: string) => items.find((item) => item.subId === subId);

/** Ticks stay, and so do the items that say something else than the series did. */
function changeListsOfOccurrences(master: Task, before: readonly CheckItem[]): void {
  const added = master.subTasks.filter(({ subId }) => !findItem(before, subId));
  const follow = (items: readonly CheckItem[]): CheckItem[] => {
    const sources = Map.groupBy(before, ({ title }) => title);
    return items.flatMap((item) => {
      // Of several that say the same, each stands for another one.
      const source = sources.get(item.title)?.shift();
      if (!source) return [copyOfCheck(item)];
      const present = findItem(master.subTasks, source.subId);
      return present ? [{ ...copyOfCheck(item), title: present.title }] : [];
    });
  };
  updateDeriveTasks({
    realm: currentOwner().realm,
    recurringTaskId: master.recurringTaskId,
    ignoreTask: [master],
    callback: (occurrence) =>
      updateTaskDoc(occurrence, {
        subTasks: [...follow(occurrence.subTasks), ...added.map((item) => copyOfItem(item, occurrence._id))],
      }),
  });
}

function followItems(tx: WriteTx, task: Task): void {
  const isDone = task.subTasks.every(({ status }) => status === TaskStatus.Finished);
  const status = isDone ? TaskStatus.Finished : TaskStatus.Normal;
  setStatusInTx(tx, { id: task._id }, status, { syncSubTasks: isDone });
}
