// The account that a database belongs to. Its folder carries the account's id, whoever is signed in by now.
import type { Database } from '#platform/objectdb/Database.ts';
import { isObjectId } from '#platform/objectdb/objectId.ts';
import type { ObjectId } from '#platform/objectdb/schema.ts';

/** The folder above the database file. */
export const databaseFolder = ({ path }: Database): string => path.slice(0, path.lastIndexOf('/'));

/** null for a database that lies in no account's folder. */
export function databaseOwner(database: Database): ObjectId | null {
  const folderName = databaseFolder(database).split('/').at(-1);
  return isObjectId(folderName) ? folderName : null;
}
