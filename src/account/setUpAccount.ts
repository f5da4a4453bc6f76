// Gives the device an account when it has none: on the first start, and after a sign-out.
import { signOutOnce } from '#core/api/signOutOnce.ts';
import { device } from '#platform/device/device.ts';
import { accountStored } from './accountStorage.ts';
import { HttpUtils, isRefused, readAccount } from './accountCalls.ts';
import { returnWithoutToken } from './returnWithoutToken.ts';
import { userStore } from './userStore.ts';

let attempt: Promise<boolean> | null = null;

/**
 * False: no usable answer, so try again. Two requests would make two visitors, of which one would be lost with all that the
 * user wrote as it; whoever asks during a request, in this window or another, waits for that one.
 */
export function setUpAccount(): Promise<boolean> {
  attempt ??= device.windows.inTurn('account', findOrRequest).finally(() => {
    attempt = null;
  });
  return attempt;
}

async function findOrRequest(): Promise<boolean> {
  // An account that could not be read may still be there, and a new one would overwrite it.
  if (!userStore.hasHydrated || !(await userStore.reload())) return false;
  const isDone = userStore.hasAccount || (await request());
  await accountStored();
  return isDone;
}

async function request(): Promise<boolean> {
  const { qbid, token } = userStore;
  if (qbid !== '' && token === '') {
    const result = await returnWithoutToken(qbid);
    if (result !== 'refused') return result === 'renewed';
    await signOutOnce();
    return request();
  }
  // A token without an id still finds its account.
  const result = token ? await HttpUtils.postLoginWithToken(token) : await HttpUtils.postRegisterVisitor();
  if (userStore.hasAccount) return true;

  const account = readAccount(result);
  if (account) {
    userStore.setBoth(account.userId, account.token);
    return true;
  }
  if (!token || !isRefused(result)) return false;
  userStore.clearUser();
  return request();
}
