// Rules of recurring series.
import { RecurringTask } from '#core/schema/RecurringTask.ts';
import type { Task } from '#core/schema/Task.ts';
import { createModel, deleteModel, updateModel, type Changes, type NewRecord } from './recordLayer.ts';

type NewRecurringTask = Omit<NewRecord<typeof RecurringTask>, 'task'> & { task?: Task | null };

/** The rule lies in the list of its master task, whatever the data says. */
export function createRecurringTaskDoc(data: NewRecurringTask): RecurringTask {
  return createModel(RecurringTask, {
    ...withoutDayShift(data),
    categoryId: data.task?.categoryId ?? null,
    subCategoryId: data.task?.subCategoryId ?? null,
  });
}

export function updateRecurringTaskDoc(rule: RecurringTask, changes: Changes<RecurringTask>): void {
  updateModel(rule, withoutDayShift(changes));
}

export const deleteRecurringTaskDoc = (rule: RecurringTask): void => deleteModel(rule);

/** A day shift holds for this device's zone only and is never stored. */
function withoutDayShift<T extends { repeatInfo?: object | null | undefined }>(data: T): T {
  if (!data.repeatInfo || !('_dayShift' in data.repeatInfo)) return data;
  const { _dayShift: _, ...repeatInfo } = data.repeatInfo;
  return { ...data, repeatInfo };
}
