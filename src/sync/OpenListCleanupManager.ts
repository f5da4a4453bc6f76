// Removes the lists of others that the account no longer belongs to from this device.
import { SyncCleanLogger } from '#core/diagnostics/Logger.ts';
import { ListMember } from '#core/schema/ListMember.ts';
import { RecurringTask } from '#core/schema/RecurringTask.ts';
import { RecurringTaskDateRecord } from '#core/schema/RecurringTaskDateRecord.ts';
import { SyncState } from '#core/schema/SyncState.ts';
import { Task } from '#core/schema/Task.ts';
import { SUB_LIST, TaskCategory } from '#core/schema/TaskCategory.ts';
import { UserData } from '#core/schema/UserData.ts';
import { isDeleted, SyncStatus } from '#core/schema/bookkeeping.ts';
import type { Database } from '#platform/objectdb/Database.ts';
import type { Changes } from '#platform/objectdb/Results.ts';
import type { AnyModel, ObjectId } from '#platform/objectdb/schema.ts';
import { settleInLostList } from './records/giveWay.ts';
import { recordsWhere, type SyncedRecord } from './records/SyncedRecord.ts';
import { databaseOwner } from './run/databaseOwner.ts';
import type { SyncRun } from './run/SyncRun.ts';

export class OpenListCleanupManager {
  static #instance: OpenListCleanupManager | null = null;

  #endListening: (() => void) | undefined;

  static getInstance(): OpenListCleanupManager {
    return (OpenListCleanupManager.#instance ??= new OpenListCleanupManager());
  }

  /** Looks once now, and again whenever the server tells which lists the account belongs to. */
  reinitialize(database: Database): void {
    this.#endListening?.();
    const check = ({ items: [userData] }: Changes<UserData>) => {
      if (userData && !database.isClosed) removeLeftLists(database, userData.openListIds);
    };
    this.#endListening = database.objects(UserData).subscribe(check, true);
  }
}

/** A list without an owner was made here and has not been uploaded: it can't be another's. */
function isOwnList(database: Database, owner: ObjectId, listId: string): boolean {
  const list = database.find(TaskCategory, listId);
  return list !== null && [owner, null].includes(database.linkId(list, 'createdBy'));
}

/** All lists or none. Nothing of it is uploaded. */
function removeLeftLists(database: Database, openListIds: readonly string[]): void {
  const owner = databaseOwner(database);
  if (!owner) return;
  const left = knownLists(database).filter(
    (listId) => !openListIds.includes(listId) && !isOwnList(database, owner, listId),
  );
  if (left.length === 0) return;
  try {
    database.write(() => {
      for (const listId of left) removeListData(database, listId);
    });
    SyncCleanLogger.log('【CLEANUP】已清理清单:', left.length);
  } catch (error) {
    SyncCleanLogger.error('【CLEANUP】清理清单失败:', error);
  }
}

/** A list may be lost before its own record has arrived: then its sub-lists and its position tell of it. */
function knownLists(database: Database): string[] {
  const lists = database.objects(TaskCategory).items;
  const positions = database.objects(SyncState).filtered('listId != nil').items;
  return [
    ...new Set([
      ...lists.flatMap(({ _id, type, mainListId }) => (type === SUB_LIST ? (mainListId ?? []) : _id)),
      ...positions.flatMap(({ listId }) => listId ?? []),
    ]),
  ];
}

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

const isSent = ({ syncInfo }: SyncedRecord): boolean => syncInfo.status === SyncStatus.SYNCED;

/** What belongs to a task that stays has to stay with it: the server may already have put both elsewhere. */
const mayGo = (record: SyncedRecord): boolean => {
  const { task } = record as SyncedRecord & { task?: Task | null };
  return isSent(record) && (!task || isSent(task));
};

/**
 * For a device that holds all of its account's records. A list may come and go between two downloads, above all when the server
 * goes on from a backup: then nothing has told of its end.
 */
export function settleStrays(run: SyncRun): void {
  const { database, userId } = run;
  const [userData] = database.objects(UserData).items;
  if (!userData) return;
  const lists = new Set(userData.openListIds);
  const isStray = (record: SyncedRecord) => {
    const { categoryId } = record as SyncedRecord & { categoryId: string | null };
    const isElsewhere = Boolean(categoryId) && !lists.has(categoryId!);
    return (
      isElsewhere &&
      isSent(record) &&
      !isDeleted(record.docStatus) &&
      !isOwnList(database, userId, categoryId!)
    );
  };
  const strays = [Task, RecurringTask, RecurringTaskDateRecord].flatMap((model) =>
    recordsWhere(database, model, 'categoryId != nil').filter(isStray),
  );
  if (strays.length === 0) return;
  database.write(() => {
    for (const record of strays) settleInLostList(run, record);
  });
}

/**
 * Removes one list and everything in it, within the open write transaction. What the server has never seen stays until it was
 * sent: the server keeps the user's own words and says what has to go.
 */
function removeListData(database: Database, listId: string): void {
  for (const [model, inList] of CONTENTS) {
    const records = recordsWhere(database, model, inList, listId);
    database.delete(model === ListMember || model === TaskCategory ? records : records.filter(mayGo));
  }
  // Without the row the download no longer asks for the list.
  database.delete(database.objects(SyncState).filtered('listId == $0', listId));
}
