// The tasks of a series, found by the id of its rule, and changes that reach them all.
import { activeObjects, type Changes, queryModel } from '#core/records/recordLayer.ts';
import { updateRecurringTaskDoc } from '#core/records/recurringTaskDocs.ts';
import { currentOwner } from '#core/shared/SharedCommon.ts';
import { updateTaskDoc } from '#core/records/taskDocs.ts';
import { RecurringTask } from '#core/schema/RecurringTask.ts';
import { Task } from '#core/schema/Task.ts';
import type { Database } from '#platform/objectdb/Database.ts';
import { TaskStatus } from '#tasks/taskStatus.ts';
import { changeWithSeries } from './copiedParts.ts';
import { dateRecordsOf, updateRecurringTaskDateRecordDoc } from './dateRecords.ts';

/** The rule of the task's series, unless it was deleted. */
export const getRecurringTasks = (
  database: Database,
  task: { readonly recurringTaskId?: string | null },
): RecurringTask | null =>
  task.recurringTaskId ? queryModel(RecurringTask, task.recurringTaskId, { realm: database }) : null;

/** Every task of the series, the master included. The list stays as it is while its tasks change. */
export const getDeriveTasks = (database: Database, recurringTaskId: string | null): readonly Task[] =>
  recurringTaskId
    ? activeObjects(database, Task).filtered('recurringTaskId == $0', recurringTaskId).items
    : [];

interface DeriveTasksUpdate {
  realm: Database;
  recurringTaskId: string | null;
  ignoreTask?: readonly Task[];
  ignoreFinished?: boolean;
  callback: (task: Task) => void;
}

export function updateDeriveTasks({
  realm,
  recurringTaskId,
  ignoreTask = [],
  ignoreFinished = true,
  callback,
}: DeriveTasksUpdate): void {
  for (const task of getDeriveTasks(realm, recurringTaskId)) {
    const isLeftOut = ignoreTask.includes(task) || (ignoreFinished && task.status === TaskStatus.Finished);
    if (!isLeftOut) changeWithSeries(task, callback);
  }
}

interface SeriesUpdate {
  task: Task;
  taskObj: Changes<Task>;
}

/** Changes a plain task alone, a repeating one with its whole series. */
export function updateTaskAndDeriveTasks({ task, taskObj }: SeriesUpdate): void {
  const { recurringTaskId } = task;
  if (!task.repeat || !recurringTaskId) {
    updateTaskDoc(task, taskObj);
    return;
  }
  const { realm } = currentOwner();
  updateDeriveTasks({
    realm,
    recurringTaskId,
    ignoreFinished: false,
    callback: (each) => updateTaskDoc(each, taskObj),
  });
  if ('categoryId' in taskObj || 'subCategoryId' in taskObj) moveRule(realm, recurringTaskId, taskObj);
}

/**
 * The rule and the marks of its days follow into the list, and in the inbox to the new owner, who would not see the series
 * otherwise. Those that are there already are not uploaded again.
 */
export function moveRule(
  database: Database,
  ruleId: string | null,
  { categoryId, subCategoryId, createdBy }: Changes<Task>,
): void {
  if (!ruleId) return;
  const changes = {
    ...(categoryId !== undefined && { categoryId }),
    ...(subCategoryId !== undefined && { subCategoryId }),
    ...(createdBy !== undefined && { createdBy }),
  };
  const isElsewhere = (record: Pick<RecurringTask, 'categoryId' | 'subCategoryId'>) =>
    (categoryId !== undefined && (record.categoryId ?? null) !== categoryId) ||
    (subCategoryId !== undefined && (record.subCategoryId ?? null) !== subCategoryId);
  const rule = queryModel(RecurringTask, ruleId, { realm: database });
  if (rule && isElsewhere(rule)) updateRecurringTaskDoc(rule, changes);
  for (const record of dateRecordsOf(ruleId)) {
    if (isElsewhere(record)) updateRecurringTaskDateRecordDoc(record, changes);
  }
}
