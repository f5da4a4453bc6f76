// Removes the lists of others that the account no longer belongs to from this device.
import { SyncCleanLogger } from '#core/diagnostics/Logger.ts';
import { SUB_LIST, TaskCategory } from '#core/schema/TaskCategory.ts';
import { UserData } from '#core/schema/UserData.ts';
import type { Database } from '#platform/objectdb/Database.ts';
import type { Changes } from '#platform/objectdb/Results.ts';
import { databaseOwner } from './databaseOwner.ts';
import { removeListData } from './removeListData.ts';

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

/** All lists or none. Nothing of it is uploaded. */
function removeLeftLists(database: Database, openListIds: readonly string[]): void {
  const owner = databaseOwner(database);
  if (!owner) return;
  // A list without an owner was made here and has not been uploaded: it can't be another's.
  const isOthers = (list: TaskCategory) => ![owner, null].includes(database.linkId(list, 'createdBy'));
  const left = database
    .objects(TaskCategory)
    .items.filter((list) => list.type !== SUB_LIST && isOthers(list) && !openListIds.includes(list._id));
  if (left.length === 0) return;
  try {
    database.write(() => {
      for (const { _id } of left) removeListData(database, _id);
    });
    SyncCleanLogger.log('【CLEANUP】已清理清单:', left.length);
  } catch (error) {
    SyncCleanLogger.error('【CLEANUP】清理清单失败:', error);
  }
}
