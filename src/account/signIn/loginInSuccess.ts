// What follows when the server has accepted a sign-in: the user may have to confirm it, then the account opens.
import { askFirst } from '#account/ConfirmDialogs.ts';
import { accountStored } from '#account/accountStorage.ts';
import { readAccount } from '#account/accountCalls.ts';
import { isCurrentUserGuest } from '#account/checkSignIn.ts';
import { impersonationStore } from '#account/impersonationStore.ts';
import { userStore } from '#account/userStore.ts';
import type { ApiResult } from '#core/api/ApiResult.ts';
import { toast } from '#core/ports.ts';
import { activeObjects } from '#core/records/recordLayer.ts';
import { Anniversary } from '#core/schema/Anniversary.ts';
import { Diary } from '#core/schema/Diary.ts';
import { Note } from '#core/schema/Note.ts';
import { Tag } from '#core/schema/Tag.ts';
import { Task } from '#core/schema/Task.ts';
import { TaskCategory } from '#core/schema/TaskCategory.ts';
import { Shared } from '#core/shared/Shared.ts';
import { syncHandler } from '#sync/syncHandler.ts';

/**
 * Signing in to an account that exists already leaves the visitor's behind, and nobody can sign in to a visitor's again. Goes on
 * at once, unless there is something that the user would lose. `result` is the answer to the sign-in.
 */
export function confirmLeavingVisitor(result: ApiResult, goOn: () => void): void {
  const account = readAccount(result);
  const isLeaving = account !== null && account.userId !== userStore.qbid && isCurrentUserGuest();
  if (!isLeaving || !hasWritten()) goOn();
  else {
    const warning = '该账号已有自己的数据。您以游客身份记录的内容不会合并过去，登录后将无法找回。';
    askFirst(warning, '继续登录', goOn);
  }
}

/** A new account has none of them. */
const WRITTEN = [Task, TaskCategory, Tag, Note, Diary, Anniversary];

function hasWritten(): boolean {
  const { realm } = Shared;
  return realm !== null && WRITTEN.some((kind) => activeObjects(realm, kind).length > 0);
}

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
  const isSame = account.userId === userStore.qbid;
  // Also for the same account: a new token tells a restored server what the user signs in with.
  userStore.setBoth(account.userId, account.token);
  if (isSame) void syncHandler.sync({ title: '正在同步数据', forceSync: true });
  // Who reads this may close the app at once, and must still be signed in when it opens again.
  void accountStored().then(() => toast.success({ text1: '登录成功!' }));
}
