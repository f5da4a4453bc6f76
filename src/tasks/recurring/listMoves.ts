// Moving a task, and with it its series, between lists.
import type { Plain } from '#core/records/plainData.ts';
import { activeObjects } from '#core/records/recordLayer.ts';
import { ListMember } from '#core/schema/ListMember.ts';
import type { Task } from '#core/schema/Task.ts';
import { SUB_LIST, type TaskCategory } from '#core/schema/TaskCategory.ts';
import { currentOwner } from '#core/shared/SharedCommon.ts';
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

/** Whether the list is shared: its creator and at least one who joined. */
export function isOpenList(listId: string | null | undefined): boolean {
  if (!listId) return false;
  const members = activeObjects(currentOwner().realm, ListMember);
  return members.filtered('categoryId == $0 AND (status == 0 OR status == 2)', listId).length > 1;
}
