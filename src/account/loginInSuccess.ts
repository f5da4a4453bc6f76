// What follows when the server has accepted a sign-in.
import type { ApiResult } from '#core/api/ApiResult.ts';
import { toast } from '#core/ports.ts';
import { syncHandler } from '#sync/syncHandler.ts';
import { accountStored } from './accountStorage.ts';
import { readAccount } from './callResults.ts';
import { impersonationStore } from './impersonationStore.ts';
import { userStore } from './userStore.ts';

/**
 * A visitor who signs in for the first time keeps the account, and all that is in it; its `User` record then says that it is a
 * formal one. Any other account opens its own database.
 */
export function loginInSuccess(result: ApiResult): void {
  const account = readAccount(result);
  if (!account) {
    toast.error({ text1: '登录失败!' });
    return;
  }
  void impersonationStore.clearImpersonationSession();
  if (account.userId === userStore.qbid) {
    void syncHandler.sync({ title: '正在同步数据', forceSync: true });
  } else {
    userStore.setBoth(account.userId, account.token);
  }
  // Who reads this may close the app at once, and must still be signed in when it opens again.
  void accountStored().then(() => toast.success({ text1: '登录成功!' }));
}
