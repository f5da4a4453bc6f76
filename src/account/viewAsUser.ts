// Opens the account that a developer may look at for a while.
import * as v from 'valibot';
import type { ApiResult } from '#core/api/ApiResult.ts';
import { readAccount } from './callResults.ts';
import { impersonationStore } from './impersonationStore.ts';
import { userStore } from './userStore.ts';

/** Milliseconds, where the server names no end. */
const USUAL_TIME = 2 * 60 * 60_000;

const view = v.object({ name: v.fallback(v.string(), ''), expiresAt: v.fallback(v.string(), '') });

/**
 * `result` is the answer to the one-time code. Gives the user's name; null when the answer opens no account. Rejects, and stays
 * with the present account, when the view can't be marked as one.
 */
export async function viewAsUser(result: ApiResult): Promise<string | null> {
  const account = readAccount(result);
  if (!account) return null;
  const { name, expiresAt } = v.parse(view, result.data);
  const shownName = name || '该用户';
  const until = Date.parse(expiresAt) || Date.now() + USUAL_TIME;
  await impersonationStore.startImpersonation({ userId: account.userId, name: shownName, until });
  userStore.setBoth(account.userId, account.token);
  return shownName;
}
