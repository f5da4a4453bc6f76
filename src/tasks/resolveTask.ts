// From a reference to its task. Reading leaves an occurrence virtual, the first write to it stores it.
import { dateFromDateOnly } from '#core/dates/day.ts';
import { queryModel } from '#core/records/recordLayer.ts';
import { currentOwner } from '#core/shared/SharedCommon.ts';
import { RecurringTask } from '#core/schema/RecurringTask.ts';
import { Task } from '#core/schema/Task.ts';
import type { Database } from '#platform/objectdb/Database.ts';
import { createTaskFromMaster, findExistingDerivedTask } from './recurring/recurringEngine.ts';
import { getRecurringTaskToTasks, type VirtualTask } from './recurring/virtualOccurrences.ts';
import { isVirtualRef, type TaskRef } from './TaskRef.ts';

export type ResolvedTask = { kind: 'entity'; task: Task } | { kind: 'virtual'; task: VirtualTask };

/** null when the task is gone, or when its rule does not fall on that day (any more). */
export function resolveTask(ref: TaskRef, database: Database = currentOwner().realm): ResolvedTask | null {
  if (!isVirtualRef(ref)) return entity(queryModel(Task, ref.id, { realm: database }));
  const rule = queryModel(RecurringTask, ref.recurringTaskId, { realm: database });
  if (!rule) return null;
  const stored = findExistingDerivedTask(database, rule, dateFromDateOnly(ref.date));
  if (stored) return entity(stored);
  const task = getRecurringTaskToTasks(ref.date, [rule])[0];
  return task ? { kind: 'virtual', task } : null;
}

const entity = (task: Task | null): ResolvedTask | null => task && { kind: 'entity', task };

/** The stored task of the reference; stores the occurrence when it was virtual. */
export function materializeInTx(ref: TaskRef): Task | null {
  const { realm } = currentOwner();
  if (!realm.isInTransaction) throw new Error('materializeInTx 必须在事务内调用');
  const resolved = resolveTask(ref);
  if (resolved?.kind !== 'virtual') return resolved?.task ?? null;
  return createTaskFromMaster(realm, resolved.task);
}
