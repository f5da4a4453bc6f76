// Lists and sub-lists.
import { TaskCategory } from '#core/schema/TaskCategory.ts';
import { toObjectId } from '#platform/objectdb/objectId.ts';
import { createModel, queryModel, updateModel, type Changes, type NewRecord } from './recordLayer.ts';

export function createEasyTaskListDoc(data: NewRecord<typeof TaskCategory>): TaskCategory {
  if (!data._id) throw new Error('createEasyTaskListDoc找不到_id');
  return createModel(TaskCategory, data);
}

export function updateEasyTaskListDoc(list: TaskCategory, changes: Changes<TaskCategory>) {
  return { isSuccess: true, data: updateModel(list, changes) };
}

export const queryEasyTaskListDoc = (idHex: string): TaskCategory | null =>
  queryModel(TaskCategory, toObjectId(idHex));
