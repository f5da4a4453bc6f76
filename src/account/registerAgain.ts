// A visitor whose token is of no use: the server has lost its data, the device comes from another one, or the phone has lost the
// token. The account goes on under its own id, and everything in it is sent anew.
import type { RenewalResult } from '#core/ports.ts';
import { User } from '#core/schema/User.ts';
import { Shared } from '#core/shared/Shared.ts';
import type { Database } from '#platform/objectdb/Database.ts';
import { meetStart } from '#sync/download/knownServer.ts';
import { HttpUtils, isRefused } from './accountCalls.ts';
import type { StoredAccount } from './accountStorage.ts';
import { describeAccount } from './knownAccounts.ts';
import { userStore } from './userStore.ts';

/** "renewed": the server takes the token now. Refused for a formal account, which must never become a visitor's. */
export async function registerAgain(
  database: Database | null = Shared.realm,
  { qbid: userId, token }: StoredAccount = userStore,
): Promise<RenewalResult> {
  if (database?.find(User, userId)?.isFormal !== false) return 'refused';

  // Before the call, whose answer may get lost. The next sync finds a server that it doesn't know, and sends everything.
  database.write(() => meetStart(database, '', new Date(0)));
  const result = await HttpUtils.postRegisterVisitor({ ...describeAccount(database, userId), token });
  if (result.success) return 'renewed';
  return isRefused(result) ? 'refused' : 'unreachable';
}
