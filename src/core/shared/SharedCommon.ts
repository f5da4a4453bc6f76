// The signed-in user and the open database, for records and engines. `Shared` sets them, and knows the rest.
import type { User } from '#core/schema/User.ts';
import type { Database } from '#platform/objectdb/Database.ts';

/** Whose records are written, and where. Asynchronous runs carry their own; see `currentOwner`. */
export interface RecordOwner {
  realm: Database;
  user: User | null;
}

export class SharedCommon {
  static user: User | null = null;
  static realm: Database | null = null;

  static updateUser(user: User | null): void {
    SharedCommon.user = user;
  }

  static updateRealm(database: Database): void {
    SharedCommon.realm = database;
  }
}

/** The user and database of this moment. Throws while no database is open. */
export function currentOwner(): RecordOwner {
  const { realm, user } = SharedCommon;
  if (realm === null) throw new Error('No database is open.');
  return { realm, user };
}
