// Removes one list and everything in it from the database, within the open write transaction.
import { ListMember } from '#core/schema/ListMember.ts';
import { RecurringTask } from '#core/schema/RecurringTask.ts';
import { RecurringTaskDateRecord } from '#core/schema/RecurringTaskDateRecord.ts';
import { SyncStatus } from '#core/schema/bookkeeping.ts';
import { SyncState } from '#core/schema/SyncState.ts';
import { Task } from '#core/schema/Task.ts';
import { TaskCategory } from '#core/schema/TaskCategory.ts';
import type { Database } from '#platform/objectdb/Database.ts';
import type { AnyModel } from '#platform/objectdb/schema.ts';
import { recordsWhere } from './SyncedRecord.ts';
import { restartDownload } from './syncStates.ts';

/** Where the task has not arrived, the record's own list decides. */
const THROUGH_TASK = 'task.categoryId == $0 OR (task == nil AND categoryId == $0)';

/** Rules and date records are found through their tasks, so they go first. */
const CONTENTS: readonly (readonly [model: AnyModel, inList: string])[] = [
  [RecurringTaskDateRecord, THROUGH_TASK],
  [RecurringTask, THROUGH_TASK],
  [ListMember, 'categoryId == $0'],
  [Task, 'categoryId == $0'],
  [TaskCategory, '_id == $0 OR mainListId == $0'],
];

export function removeListData(database: Database, listId: string): void {
  for (const [model, inList] of CONTENTS) {
    const records = recordsWhere(database, model, inList, listId);
    // Moved here and not uploaded, a record is still where it was on the server, which will not send it again by itself.
    const isUnsent = records.some(({ syncInfo }) => syncInfo.status !== SyncStatus.SYNCED);
    if (isUnsent) restartDownload(database, model.modelName);
    database.delete(records);
  }
  // Without the row the download no longer asks for the list.
  database.delete(database.objects(SyncState).filtered('listId == $0', listId));
}
