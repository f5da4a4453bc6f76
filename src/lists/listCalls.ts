// What the server does with lists, their members and invitations. The device changes none of it by itself: the next sync
// brings what came of a call. A call that got no answer has told the user so, and refusals come in the server's own words.
import { isRefused } from '#account/accountCalls.ts';
import { Api, URL_VERSION_PUBLIC } from '#core/api/Api.ts';
import { API_PATHS } from '#core/api/apiPaths.ts';
import { type ApiResult, NETWORK_FAILURE, noAnswer } from '#core/api/ApiResult.ts';
import { activeObjects } from '#core/records/recordLayer.ts';
import { SyncStatus } from '#core/schema/bookkeeping.ts';
import { ListMember } from '#core/schema/ListMember.ts';
import { Task } from '#core/schema/Task.ts';
import { currentOwner } from '#core/shared/SharedCommon.ts';
import { RunStopped } from '#sync/run/SyncRun.ts';
import { syncHandler } from '#sync/syncHandler.ts';
import { SyncManager } from '#sync/SyncManager.ts';
import { taskEvents } from '#tasks/taskEvents.ts';
import { showToastError } from '#ui/overlays/showToast.ts';

interface ListId {
  eid: string;
}

interface Applicant {
  listId: string;
  userId: string;
}

/** For sub-lists too. */
export const deleteListService = ({ eid }: ListId): Promise<ApiResult> =>
  callWhenAllIsSent(API_PATHS.POST_ACTIVITY_DELETE, eid);

export const quitListService = ({ eid }: ListId): Promise<ApiResult> =>
  callWhenAllIsSent(API_PATHS.POST_ACTIVITY_QUIT, eid);

export const removeUserInListService = (member: {
  listId: string;
  removeUserId: string;
}): Promise<ApiResult> => vaildRealmApi(API_PATHS.POST_ACTIVITY_REMOVE_USER, member);

export const acceptListService = (applicant: Applicant): Promise<ApiResult> =>
  vaildRealmApi(API_PATHS.POST_ACTIVITY_ACCEPT, applicant);

export const rejectListService = (applicant: Applicant): Promise<ApiResult> =>
  vaildRealmApi(API_PATHS.POST_ACTIVITY_REJECT, applicant);

export const getListInviteInfo = (invitation: { inviteId: string }): Promise<ApiResult> =>
  ask(new Api().updateVersion(URL_VERSION_PUBLIC), API_PATHS.POST_LIST_INVITE, invitation);

export async function vaildRealmApi(path: string, body: object = {}): Promise<ApiResult> {
  const result = await ask(new Api(), path, body);
  // Another device was first, and this one still shows what was before.
  if (isRefused(result)) void syncHandler.sync({ hideToast: true, hideError: true, forceSync: true });
  return result;
}

async function ask(api: Api, path: string, body: object): Promise<ApiResult> {
  const result = await api.post(path, body);
  if (result.errCode === NETWORK_FAILURE) showNoNetwork();
  return result;
}

const showNoNetwork = () => showToastError({ text1: '网络异常，请稍后重试' });

/**
 * The server deletes what it still has in the list. A task that was moved out a moment ago must have left it there too, a
 * sub-list that was just made must be known, and whoever quits leaves their last edits to the others.
 */
async function callWhenAllIsSent(path: string, listId: string): Promise<ApiResult> {
  try {
    await SyncManager.getInstance().uploadEverything();
  } catch (error) {
    if (!(error instanceof RunStopped)) showNoNetwork();
    return noAnswer();
  }
  // The server may have refused one, such as a text that is too long.
  const tasks = activeObjects(currentOwner().realm, Task).items;
  if (tasks.some(({ syncInfo }) => syncInfo.status === SyncStatus.FAILED)) {
    showToastError({ text1: '有任务未能同步', text2: '为避免丢失，清单暂时保留' });
    return noAnswer();
  }
  const taskIds = tasks.filter(({ categoryId }) => categoryId === listId).map(({ _id }) => _id);
  const result = await vaildRealmApi(path, { listId });
  // Their pages close at once. The tasks themselves go with the next sync, which can't tell whose deletion it brings.
  if (result.success) taskEvents.emit({ type: 'deleted', taskIds });
  return result;
}

/** A device may show a list without having heard of its members. Nobody waits for the answer: the next sync brings them. */
export function askForMembers(listId: string): void {
  const members = activeObjects(currentOwner().realm, ListMember).filtered('categoryId == $0', listId);
  if (members.length === 0) void new Api().post(API_PATHS.POST_ACTIVITY_CHECK, { listId });
}

/** Brings what came of a call. Nobody has to wait for it, and it tells by itself when it fails. */
export const syncLists = (): Promise<void> => syncHandler.sync({ hideToast: true, forceSync: true });
