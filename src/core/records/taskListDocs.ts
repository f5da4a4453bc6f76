// Lists and sub-lists, and the notices that come of shared ones.
import { ListNotification } from '#core/schema/ListNotification.ts';
import { TaskCategory } from '#core/schema/TaskCategory.ts';
import { currentOwner } from '#core/shared/SharedCommon.ts';
import {
  activeObjects,
  type Changes,
  createModel,
  type NewRecord,
  queryModel,
  updateModel,
} from './recordLayer.ts';

export function createEasyTaskListDoc(data: NewRecord<typeof TaskCategory>): TaskCategory {
  if (!data._id) throw new Error('createEasyTaskListDoc找不到_id');
  return createModel(TaskCategory, data);
}

export const updateEasyTaskListDoc = (list: TaskCategory, changes: Changes<TaskCategory>): TaskCategory =>
  updateModel(list, changes);

export const queryEasyTaskListDoc = (idHex: string): TaskCategory | null =>
  queryModel(TaskCategory, idHex.toLowerCase());

/** Marks notices of the inbox as read. Ids that match nothing are passed over. */
export function hasReadListNotiFromIds(ids: readonly string[]): void {
  const notices = activeObjects(currentOwner().realm, ListNotification).filtered('_id IN $0', ids);
  for (const notice of notices.items) updateModel(notice, { hasRead: true });
}
