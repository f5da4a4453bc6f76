// Binds a run to whoever is signed in now.
import { Api } from '#core/api/Api.ts';
import { session } from '#core/ports.ts';
import { currentOwner, SharedCommon } from '#core/records/SharedCommon.ts';
import { toObjectId } from '#platform/objectdb/objectId.ts';
import { systemClock } from './Clock.ts';
import { databaseOwner } from './databaseOwner.ts';
import { RunStopped, type SyncRun } from './SyncRun.ts';
import { syncServices } from './syncServices.ts';

/** Throws when nobody is signed in or no database is open. */
export function startCurrentRun(): SyncRun {
  const { realm: database } = currentOwner();
  const userId = toObjectId(session.getUid());
  // A renewed token belongs to the same sign-in, so only its end stops the run.
  const isCurrent = () =>
    SharedCommon.realm === database &&
    !database.isClosed &&
    session.getUid() === userId &&
    session.getToken() !== '';
  // The session changes a moment before the database does.
  if (databaseOwner(database) !== userId || !isCurrent()) throw new RunStopped('The account is changing.');
  const api = new Api({ account: { userId, token: session.getToken() } });
  return { database, userId, api, clock: systemClock, reports: syncServices.reports, isCurrent };
}
