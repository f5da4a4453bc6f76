// Binds a run to whoever is signed in now.
import { Api } from '#core/api/Api.ts';
import { session } from '#core/ports.ts';
import { currentOwner, SharedCommon } from '#core/shared/SharedCommon.ts';
import { systemClock } from './Clock.ts';
import { databaseOwner } from './databaseOwner.ts';
import { RunStopped, type SyncRun } from './SyncRun.ts';
import { syncServices } from './syncServices.ts';

/** Throws while no database is open, or when its account is no longer signed in. */
export function startCurrentRun(): SyncRun {
  const { realm: database } = currentOwner();
  const userId = databaseOwner(database);
  // A renewed token belongs to the same sign-in, so only its end stops the run.
  const isCurrent = () =>
    SharedCommon.realm === database &&
    !database.isClosed &&
    session.getUid() === userId &&
    session.getToken() !== '';
  // The session changes a moment before the database does.
  if (userId === null || !isCurrent()) throw new RunStopped('The account is changing.');
  const { reports, transport } = syncServices;
  const api = new Api({ account: { userId, token: session.getToken() }, transport });
  return { database, userId, api, clock: systemClock, reports, isCurrent };
}
