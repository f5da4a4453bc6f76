// The list that a task stands in, as its screens show it, and what a choice in the list picker makes of it.
import type { Plain } from '#core/records/plainData.ts';
import { SUB_LIST, type TaskCategory } from '#core/schema/TaskCategory.ts';
import type { PickedList } from '#services/dialogs/CategoryListStore.ts';
import type { MoveTarget } from '#tasks/service/move.ts';
import { usePureTaskList } from './listQueries.ts';

/** A task or its plain copy. */
interface Listed {
  readonly categoryId: string | null;
  readonly subCategoryId: string | null;
}

interface TaskListInfo {
  mainListPure: Plain<TaskCategory> | null;
  subListPure: Plain<TaskCategory> | null;
  /** "收集箱" for the inbox. */
  listTitle: string;
  inList: boolean;
}

/** A task whose list is gone stands in the inbox, whatever sub-list it names. */
export function useCategoryFromTask({ categoryId, subCategoryId }: Listed): TaskListInfo {
  const { pureTaskList: mainListPure } = usePureTaskList(categoryId);
  const { pureTaskList: subListPure } = usePureTaskList(mainListPure && subCategoryId);
  if (!mainListPure) return { mainListPure, subListPure, listTitle: '收集箱', inList: false };
  const listTitle = [mainListPure, subListPure].flatMap((list) => list?.title ?? []).join(' | ');
  return { mainListPure, subListPure, listTitle, inList: true };
}

export function moveTargetOf(item: PickedList): MoveTarget {
  if (item.type === 'none') return { listId: null };
  const { _id, type, mainListId } = item.data;
  return type === SUB_LIST ? { listId: mainListId, subListId: _id } : { listId: _id };
}
