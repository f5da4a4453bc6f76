// Moves a task, and its series with it, to another list.
import { queryModel } from '#core/records/recordLayer.ts';
import { toJSONPure } from '#core/records/plainData.ts';
import type { Task } from '#core/schema/Task.ts';
import { SUB_LIST, TaskCategory } from '#core/schema/TaskCategory.ts';
import { canMoveFromSharedList, updateRealTaskCategory } from '#tasks/recurring/listMoves.ts';
import { resolveTask } from '#tasks/resolveTask.ts';
import { isVirtualRef, type TaskRef } from '#tasks/TaskRef.ts';
import {
  LIST_NOT_FOUND,
  SHARED_LIST_MOVE_FORBIDDEN,
  TASK_NOT_FOUND,
  VIRTUAL_NOT_SUPPORTED,
  type TaskResult,
} from '#tasks/TaskResult.ts';
import { tellUpdated, writeTask } from './writeTask.ts';

/** Without any id the inbox. */
export interface MoveTarget {
  listId?: string | null;
  subListId?: string | null;
}

export function move(ref: TaskRef, { listId, subListId }: MoveTarget): TaskResult<Task> {
  const resolved = resolveTask(ref);
  if (!resolved) return TASK_NOT_FOUND;
  if (isVirtualRef(ref) || resolved.kind === 'virtual') return VIRTUAL_NOT_SUPPORTED;
  const targetId = subListId || listId;
  const list = targetId ? queryModel(TaskCategory, targetId) : null;
  if (targetId && !(list && hasMainList(list))) return LIST_NOT_FOUND;
  const target = toJSONPure(list);
  if (!canMoveFromSharedList(resolved.task, target)) return SHARED_LIST_MOVE_FORBIDDEN;
  return writeTask(ref, (task, tx) => {
    updateRealTaskCategory(task, target);
    tellUpdated(tx, task, ['categoryId', 'subCategoryId']);
  });
}

/** A sub-list whose list is gone is shown nowhere. */
const hasMainList = ({ type, mainListId }: TaskCategory) =>
  type !== SUB_LIST || (mainListId !== null && queryModel(TaskCategory, mainListId) !== null);
