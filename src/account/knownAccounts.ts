// The accounts that this device has data of. A server that has lost its own makes them anew under the ids that their records have.
import { AppLogger } from '#core/diagnostics/Logger.ts';
import { activeObjects } from '#core/records/recordLayer.ts';
import { openRealm, TLCommonManager } from '#core/records/openRealm.ts';
import { Preference } from '#core/schema/Preference.ts';
import { TaskCategory } from '#core/schema/TaskCategory.ts';
import { User } from '#core/schema/User.ts';
import { UserData } from '#core/schema/UserData.ts';
import { device } from '#platform/device/device.ts';
import type { Database } from '#platform/objectdb/Database.ts';
import { isObjectId } from '#platform/objectdb/objectId.ts';
import type { KnownAccount } from './accountCalls.ts';
import { userStore } from './userStore.ts';

export function describeAccount(database: Database, userId: string): KnownAccount {
  const [userData] = database.objects(UserData).items;
  const [preference] = activeObjects(database, Preference).filtered('createdBy == $0', userId).items;
  const lists = activeObjects(database, TaskCategory).filtered('createdBy == $0', userId).items;
  return {
    userId,
    preferenceId: preference?._id,
    userDataId: userData?._id,
    // Who belongs to the lists of others is for those to say.
    listIds: lists.flatMap(({ _id }) => (userData?.openListIds.includes(_id) ? _id : [])),
  };
}

/** The one that was signed in to here with the phone number or address, apart from the present one. Never rejects. */
export async function findAccountOf(contact: string): Promise<KnownAccount | undefined> {
  try {
    for (const path of await device.databases.databasePaths()) {
      const userId = path.split('/').at(-2);
      if (!isObjectId(userId) || userId === userStore.qbid) continue;
      if (path !== TLCommonManager.getRealmFile(userId)) continue;
      // Each takes as much memory as the account has data.
      const known = await look(userId, contact);
      if (known) return known;
    }
  } catch (error) {
    AppLogger.warn('无法查看本设备上的账号', error);
  }
  return undefined;
}

async function look(userId: string, contact: string): Promise<KnownAccount | null> {
  const database = await openRealm(userId);
  try {
    const user = database.find(User, userId);
    return user && [user.phone, user.email].includes(contact.toLowerCase())
      ? describeAccount(database, userId)
      : null;
  } finally {
    await database.close();
  }
}
