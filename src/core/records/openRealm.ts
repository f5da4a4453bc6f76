// Where each user's database lives, and how it is opened with the classes of the app.
import { REALM_SCHEMA_VERSION, schema } from '#core/schema/schema.ts';
import { device } from '#platform/device/device.ts';
import { Database } from '#platform/objectdb/Database.ts';
import { isObjectId } from '#platform/objectdb/objectId.ts';

/** Under another name, a device would not find what it holds. */
const DATABASE_FILE = 'qbtl.realm';

export const TLCommonManager = {
  /** The user's folder. Anything but a user's id throws: an empty one would name the folder of all users. */
  getRealmPath(userId: string): string {
    if (!isObjectId(userId))
      throw new TypeError('A database folder belongs to a user id of 24 hexadecimal digits.');
    return `${device.files.documentsFolder}/db/${userId}`;
  },

  getRealmFile(userId: string): string {
    return `${TLCommonManager.getRealmPath(userId)}/${DATABASE_FILE}`;
  },
};

/** Rejects with a `DatabaseInUseError` while another window has it open, unless it is taken over. */
export async function openRealm(userId: string, { takeOver = false } = {}): Promise<Database> {
  const path = TLCommonManager.getRealmFile(userId);
  const storage = await device.databases.open(path, { takeOver });
  return Database.open({ path, schema, schemaVersion: REALM_SCHEMA_VERSION, storage });
}
