// What the manage-list sheet holds: the list's title, the way to its sub-lists, and its members.
import { useEffect, useState } from 'react';
import * as v from 'valibot';
import { checkSignIn } from '#account/checkSignIn.ts';
import { API_PATHS } from '#core/api/apiPaths.ts';
import type { ApiResult } from '#core/api/ApiResult.ts';
import { SITE_ADDRESS } from '#core/settings.ts';
import {
  acceptListService,
  rejectListService,
  removeUserInListService,
  syncLists,
  vaildRealmApi,
} from '#lists/listCalls.ts';
import { useMembers } from '#lists/listMembers.ts';
import { usePureTaskList } from '#lists/listQueries.ts';
import { useStores, useUser } from '#services/useStores.ts';
import { syncHandler } from '#sync/syncHandler.ts';
import { PressableOpacity } from '#ui/controls/PressableOpacity.tsx';
import { IconFont } from '#ui/icons/IconFont.tsx';
import { Loading } from '#ui/overlays/Loading.tsx';
import { showToastSuccess } from '#ui/overlays/showToast.ts';
import { ListTitleField } from './ListTitleField.tsx';
import { ListUserCell } from './ListUserCell.tsx';
import { type Invitation, ShareModal } from './ShareModal.tsx';
import type { SubModalRefs } from './SubListModals.tsx';
import css from './TaskCategoryActionModal.module.css';

interface TaskCategoryActionModalProps {
  eid: string;
  modalRefs: SubModalRefs;
  /** False when the title could not be written. */
  onEditText: (title: string) => boolean;
}

/**
 * Every action here goes one of two ways: a member change passes through changeMembers, and an
 * invitation is fetched first and then kept in state, which hands it to ShareModal. The title
 * field and the sub-list row only pass on to the caller.
 */
export function TaskCategoryActionModal({ eid, modalRefs, onEditText }: TaskCategoryActionModalProps) {
  // The list can be absent, so the plain copy is tested below before anything reads its title or
  // creator.
  const { pureTaskList: list } = usePureTaskList(eid);
  const members = useMembers(eid);
  const user = useUser();
  const { dialogStore } = useStores();
  // Null means there is nothing to share. Closing ShareModal sets it back to null, and the next
  // press on the invite row fetches a new path.
  const [invitation, setInvitation] = useState<Invitation | null>(null);
  // Somebody may have joined or left since the last one.
  useEffect(() => void syncHandler.sync({ hideToast: true, hideError: true, forceSync: true }), []);
  // This return has to stay below all the hooks: React needs the same hooks in the same order on
  // each render, also on those where the list is absent.
  if (!list) return null;

  // The wrapped function is what the invite row calls. It reads the user's name and the list's
  // title from the render that made it, so the text matches what the sheet shows.
  const invite = checkSignIn(
    async () => {
      // The path is awaited before any state is set, so a refused or malformed reply leaves the
      // share modal as it was.
      const path = await fetchInvitePath(eid);
      if (path === null) return;
      setInvitation({
        title: `来自${user.name}的邀请`,
        description: `邀请你加入清单【${list.title}】`,
        webpageUrl: SITE_ADDRESS + path,
      });
    },
    { preAction: () => void modalRefs.categoryActionModalRef.current?.dismiss() },
  );
  // Shows a dialog first; the service is called only inside onPressSure, so cancelling sends
  // nothing. Accepting and rejecting a member go to changeMembers without this question.
  const remove = (removeUserId: string, name: string) =>
    dialogStore.show({
      title: '移除成员',
      detail: `确定要移除成员:【${name}】吗？`,
      cancelText: '取消',
      // Cancelling has nothing to undo, because no state was changed before the dialog opened.
      onPressCancel: () => {},
      sureText: '确定',
      // The request starts as the argument is evaluated, just before changeMembers puts up the
      // loading overlay.
      onPressSure: () =>
        void changeMembers(removeUserInListService({ listId: eid, removeUserId }), '已移除成员'),
    });
  return (
    <div className={css.content}>
      <ListTitleField title={list.title} onEditText={onEditText} />
      <PressableOpacity className={css.row} onPress={() => void modalRefs.groupMgrRef.current?.present()}>
        <IconFont name="icon_layer" size={18} color="var(--sub-title)" />
        子类管理
        <IconFont name="icon_right" size={16} color="var(--gray)" />
      </PressableOpacity>
      <section className={css.members}>
        <h3 className={css.heading}>
          <IconFont name="icon_member" size={18} color="var(--sub-title)" />
          成员列表
        </h3>
        <ul>
          {members.map((member) => (
            <ListUserCell
              key={member._id}
              item={member}
              isCreated={list.createdBy?._id === user._id}
              onPressAccept={({ userid }) =>
                void changeMembers(acceptListService({ listId: eid, userId: userid }), '已接受')
              }
              onPressReject={({ userid }) =>
                void changeMembers(rejectListService({ listId: eid, userId: userid }), '已拒绝')
              }
              onPressRemoveUser={({ userid }, name) => remove(userid, name)}
            />
          ))}
        </ul>
        <PressableOpacity className={css.invite} onPress={invite}>
          <span className={css.badge}>
            <IconFont name="icon_add" size={16} />
          </span>
          邀请新成员
        </PressableOpacity>
      </section>
      <ShareModal shareObj={invitation} onClose={() => setInvitation(null)} />
    </div>
  );
}

/**
 * Takes a request that is already running, so accepting, rejecting and removing share one course:
 * overlay, result, toast, sync. Only the request and the wording of the toast differ.
 */
async function changeMembers(call: Promise<ApiResult>, done: string): Promise<void> {
  Loading.show();
  const { success } = await call;
  // Hidden before the result is looked at, so that an unsuccessful reply also takes the overlay
  // away.
  Loading.hide();
  // An unsuccessful change ends here without a toast from this function and without a sync.
  if (!success) return;
  showToastSuccess({ text1: done });
  // Not awaited: the toast is already up, and the member rows follow through useMembers rather
  // than through a value returned here.
  void syncLists();
}

/**
 * The reply comes from the network, so its shape is checked at run time. The field is called url,
 * but it is used as a path and appended directly to SITE_ADDRESS, with no separator put between
 * them.
 */
const linkReply = v.object({ url: v.string() });

/** Where the invitation lies below the site's address; null when there is none. */
async function fetchInvitePath(listId: string): Promise<string | null> {
  // Only data is looked at. A reply without a string url fails the parse, whatever the reason, and
  // becomes null.
  const { data } = await vaildRealmApi(API_PATHS.POST_ACTIVITY_LINK, { listId });
  const reply = v.safeParse(linkReply, data);
  return reply.success ? reply.output.url : null;
}
