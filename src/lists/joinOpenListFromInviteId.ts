// Asks the user who has opened an invitation link whether they would like to join the list.
import * as v from 'valibot';
import type { ConfirmDialogs } from '#account/ConfirmDialogs.ts';
import { checkSignIn } from '#account/checkSignIn.ts';
import { API_PATHS } from '#core/api/apiPaths.ts';
import { NETWORK_FAILURE } from '#core/api/ApiResult.ts';
import { StorageUtil } from '#core/shared/StorageUtil.ts';
import { showToastSuccess } from '#ui/overlays/showToast.ts';
import { getListInviteInfo, vaildRealmApi } from './listCalls.ts';

/** The invitation that a visitor would accept. Signing in may open another account, or end the app for a while. */
const WAITING_INVITATION = 'WAITING_INVITATION';

const keepWaiting = (inviteId: string) => StorageUtil.setStringWithKey(WAITING_INVITATION, inviteId);

const invitation = v.object({ inviterName: v.string(), listName: v.string() });

export async function joinOpenListFromInviteId(inviteId: string, dialogStore: ConfirmDialogs): Promise<void> {
  // Nobody is asked twice.
  await keepWaiting('');
  const { data, errCode } = await getListInviteInfo({ inviteId });
  // The next start takes it up.
  if (errCode === NETWORK_FAILURE) await keepWaiting(inviteId);
  const invite = v.safeParse(invitation, data);
  if (!invite.success) return;
  const { inviterName, listName } = invite.output;
  void dialogStore.offer({
    title: '加入清单提醒',
    detail: `${inviterName} 邀请您加入清单：${listName}`,
    cancelText: '取消',
    cancelProps: { color: '#E34d59' },
    onPressCancel: () => {},
    sureText: '确定',
    sureProps: { color: '#169689' },
    onPressSure: checkSignIn(() => join(inviteId), {
      preAction: () => void keepWaiting(inviteId),
    }),
  });
}

/** For somebody who has signed in. */
export async function resumeInvitation(dialogStore: ConfirmDialogs): Promise<void> {
  const inviteId = await StorageUtil.getStringWithKey(WAITING_INVITATION);
  if (inviteId !== '') await joinOpenListFromInviteId(inviteId, dialogStore);
}

/** Once the list's creator has agreed, a sync brings the list. */
async function join(inviteId: string): Promise<void> {
  const { success } = await vaildRealmApi(API_PATHS.POST_ACTIVITY_JOIN, { inviteId });
  if (success) {
    showToastSuccess({ text1: '已申请加入清单，请等待清单所有者通过审核。', visibilityTime: 4000 });
  }
}
