// A fresh token for one that the server has refused.
import { ApiLogger } from '#core/diagnostics/Logger.ts';
import { type RenewalResult, toast } from '#core/ports.ts';
import { Shared } from '#core/shared/Shared.ts';
import { databaseOwner } from '#sync/run/databaseOwner.ts';
import { HttpUtils, isAccountDeleted, isRefused, readAccount } from './accountCalls.ts';
import { listEndedSessions } from './endedSessions.ts';
import { describeAccount } from './knownAccounts.ts';
import { leaveAccount } from './logoutUser.ts';
import { registerAgain } from './registerAgain.ts';
import { userStore } from './userStore.ts';

interface Renewal {
  token: string;
  result: Promise<RenewalResult>;
}

let renewal: Renewal | null = null;

/**
 * Never rejects. A visitor with a token that the server doesn't know can still sign in; until then the account stays as it is,
 * because the right server may come back.
 */
export async function tryRenewAccessToken(isSigningIn = false): Promise<RenewalResult> {
  const result = await renewOnce();
  return result === 'refused' && isSigningIn ? registerAgain() : result;
}

/** All who ask for the same token share one call. */
function renewOnce(): Promise<RenewalResult> {
  const { hasAccount, token } = userStore;
  if (!hasAccount) return Promise.resolve('unreachable');
  if (renewal?.token !== token) {
    const started: Renewal = {
      token,
      result: renew().finally(() => {
        if (renewal === started) renewal = null;
      }),
    };
    renewal = started;
  }
  return renewal.result;
}

async function renew(): Promise<RenewalResult> {
  const { qbid, token } = userStore;
  const { realm } = Shared;
  const known = realm && databaseOwner(realm) === qbid ? describeAccount(realm, qbid) : undefined;
  const ended = await listEndedSessions();
  const result = await HttpUtils.postLoginWithToken(token, { userId: qbid, known, ended });
  // Whoever has gone on in another window would lose the account that they have there.
  if (!(await userStore.reload())) return 'unreachable';
  // The answer is of no use to whoever has signed in meanwhile.
  if (userStore.qbid !== qbid) return 'unreachable';
  if (userStore.token !== token) return 'renewed';

  if (isAccountDeleted(result)) {
    toast.error({ text1: result.message });
    // Before the caller sees the refusal: of an account that is no longer signed in, nobody has to sign in again.
    await leaveAccount();
    return 'refused';
  }
  const account = readAccount(result);
  if (!account) return isRefused(result) ? 'refused' : 'unreachable';
  if (account.userId !== qbid) {
    ApiLogger.error('token 续签 userId 与当前 qbid 不一致，已忽略', {
      currentQbid: qbid,
      renewedUserId: account.userId,
    });
    return 'unreachable';
  }
  userStore.setToken(account.token);
  return 'renewed';
}
