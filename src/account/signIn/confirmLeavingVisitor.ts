// Signing in to an account that exists already leaves the visitor's behind, and nobody can sign in to a visitor's again.
import { readAccount } from '#account/callResults.ts';
import { askFirst } from '#account/ConfirmDialogs.ts';
import { isCurrentUserGuest } from '#account/isCurrentUserGuest.ts';
import { userStore } from '#account/userStore.ts';
import type { ApiResult } from '#core/api/ApiResult.ts';
import { activeObjects } from '#core/records/recordLayer.ts';
import { Anniversary } from '#core/schema/Anniversary.ts';
import { Diary } from '#core/schema/Diary.ts';
import { Note } from '#core/schema/Note.ts';
import { Task } from '#core/schema/Task.ts';
import { Shared } from '#core/shared/Shared.ts';

/** Goes on at once, unless there is something that the user would lose. `result` is the answer to the sign-in. */
export function confirmLeavingVisitor(result: ApiResult, goOn: () => void): void {
  const account = readAccount(result);
  const isLeaving = account !== null && account.userId !== userStore.qbid && isCurrentUserGuest();
  if (!isLeaving || !hasWritten()) goOn();
  else {
    const warning = '该账号已有自己的数据。您以游客身份记录的内容不会合并过去，登录后将无法找回。';
    askFirst(warning, '继续登录', goOn);
  }
}

function hasWritten(): boolean {
  const { realm } = Shared;
  return (
    realm !== null && [Task, Note, Diary, Anniversary].some((kind) => activeObjects(realm, kind).length > 0)
  );
}
