// Gives the device an account when it has none: on the first start, and after a sign-out.
import { isRefused, readAccount } from './callResults.ts';
import { HttpUtils } from './HttpUtils.ts';
import { userStore } from './userStore.ts';

let attempt: Promise<boolean> | null = null;

/**
 * False: no usable answer, so try again. Two requests would make two visitors, of which one would be lost with all that the
 * user wrote as it; whoever asks during a request waits for that one.
 */
export function setUpAccount(): Promise<boolean> {
  attempt ??= request().finally(() => {
    attempt = null;
  });
  return attempt;
}

async function request(): Promise<boolean> {
  // An account that could not be read may still be there, and a new one would overwrite it.
  if (!userStore.hasHydrated) return false;
  const { token } = userStore;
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
