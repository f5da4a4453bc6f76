// Opens the database of a user with the classes of the app.
import { REALM_SCHEMA_VERSION, schema } from '#core/schema/schema.ts';
import { Database } from '#platform/objectdb/Database.ts';
import { indexedDbStorage } from '#platform/objectdb/indexedDbStorage.ts';
import { TLCommonManager } from './TLCommonManager.ts';

/** Rejects with a `DatabaseInUseError` while another window has it open, unless it is taken over. */
export async function openRealm(userId: string, { takeOver = false } = {}): Promise<Database> {
  const path = TLCommonManager.getRealmFile(userId);
  const storage = await indexedDbStorage(path, { takeOver });
  return Database.open({ path, schema, schemaVersion: REALM_SCHEMA_VERSION, storage });
}
