// Removes one list and everything in it from the database, within the open write transaction.
import { ListMember } from '#core/schema/ListMember.ts';
import { RecurringTask } from '#core/schema/RecurringTask.ts';
import { RecurringTaskDateRecord } from '#core/schema/RecurringTaskDateRecord.ts';
import { SyncState } from '#core/schema/SyncState.ts';
import { Task } from '#core/schema/Task.ts';
import { TaskCategory } from '#core/schema/TaskCategory.ts';
import type { Database } from '#platform/objectdb/Database.ts';

/** Where the task has not arrived, the record's own list decides. */
const THROUGH_TASK = 'task.categoryId == $0 OR (task == nil AND categoryId == $0)';

export function removeListData(database: Database, listId: string): void {
  // Rules and date records are found through their tasks, so they go first.
  database.delete(database.objects(RecurringTaskDateRecord).filtered(THROUGH_TASK, listId));
  database.delete(database.objects(RecurringTask).filtered(THROUGH_TASK, listId));
  database.delete(database.objects(ListMember).filtered('categoryId == $0', listId));
  database.delete(database.objects(Task).filtered('categoryId == $0', listId));
  database.delete(database.objects(TaskCategory).filtered('_id == $0 OR mainListId == $0', listId));
  // Without the row the download no longer asks for the list.
  database.delete(database.objects(SyncState).filtered('listId == $0', listId));
}
