// Moving a task, and with it its series, between lists.
import { currentOwner } from '#core/shared/SharedCommon.ts';
import type { Plain } from '#core/records/plainData.ts';
import type { Task } from '#core/schema/Task.ts';
import { SUB_LIST, type TaskCategory } from '#core/schema/TaskCategory.ts';
import { isOpenList } from '#tasks/isOpenList.ts';
import { updateTaskAndDeriveTasks } from './derivedTasks.ts';

/** A list, a sub-list, or null for the inbox. */
type ListTarget = Pick<Plain<TaskCategory>, '_id' | 'type' | 'mainListId'> | null;

const mainListOf = (target: ListTarget): string | null =>
  target?.type === SUB_LIST ? target.mainListId : (target?._id ?? null);

/** What leaves for the inbox belongs to the one who moved it there. */
export function updateRealTaskCategory(task: Task, target: ListTarget): void {
  if (target) {
    const subCategoryId = target.type === SUB_LIST ? target._id : null;
    updateTaskAndDeriveTasks({ task, taskObj: { categoryId: mainListOf(target), subCategoryId } });
  } else if (task.categoryId || task.subCategoryId) {
    const createdBy = currentOwner().user;
    updateTaskAndDeriveTasks({ task, taskObj: { categoryId: null, subCategoryId: null, createdBy } });
  }
}

/** A task of a shared list stays in that list and its sub-lists. */
export const canMoveFromSharedList = (task: Task, target: ListTarget): boolean =>
  !isOpenList(task.categoryId) || mainListOf(target) === task.categoryId;
