// From an invitation link to an application, which the list's creator then accepts or rejects.
import * as v from 'valibot';
import type { Backend } from '../Backend.ts';
import { endpoint } from '../endpoint.ts';
import { MEMBER_STATUS, MOST_LISTS, MOST_MEMBERS, NOTICE } from '../lists/SharedLists.ts';
import { refuse, success } from '../reply.ts';

const limit = { calls: 60, per: 60_000 };
const invitation = v.object({ inviteId: v.string() });
const expired = () => refuse('邀请已失效');

/** An invitation ends with its list, and when the inviter leaves that. */
function openInvite({ invites, lists }: Backend, id: string) {
  const invite = invites.find(id);
  // Membership is looked up at each use, so an invitation stops working without anybody having to
  // delete it.
  const list = invite && lists.isMember(invite.list, invite.inviter) ? lists.find(invite.list) : null;
  return invite && list && { list, inviter: invite.inviter };
}

export const getListLink = endpoint({
  path: 'v3/activity/openList/getLink',
  access: 'account',
  limit,
  body: v.object({ listId: v.string() }),
  // Any member may invite, not just the creator. The id is asked for by list and inviter together,
  // since openInvite later depends on both.
  handle({ body: { listId }, account, backend: { invites, lists } }) {
    if (!lists.isMember(listId, account.id)) return refuse('清单不存在');
    const id = invites.idFor({ list: listId, inviter: account.id });
    // A path of the site; the app joins by the same one.
    return success({ url: `dp/joinOpenList?inviteId=${id}` });
  },
});

export const describeInvite = endpoint({
  path: 'public/invite/list/info',
  access: 'none',
  limit,
  body: invitation,
  // This answers without an account, so that the invitation can be shown before signing in. It
  // tells no more than the inviter's name and the list's title.
  handle({ body, backend }) {
    const invite = openInvite(backend, body.inviteId);
    if (!invite) return expired();
    const inviter = backend.accounts.user(invite.inviter);
    return success({ inviterName: inviter?.name ?? '', listName: invite.list.title });
  },
});

export const joinList = endpoint({
  path: 'v3/activity/openList/join',
  access: 'account',
  limit,
  body: invitation,
  handle({ body, account, backend }) {
    const { accounts, lists } = backend;
    const invite = openInvite(backend, body.inviteId);
    if (!invite) return expired();
    if (accounts.isVisitor(account.id)) return refuse('请先登录');
    const { list } = invite;
    if (lists.isMember(list._id, account.id)) return refuse('您已在该清单中');
    // Neither limit reserves a place. acceptMember checks both again, because the list or the
    // applicant's own share may fill up while the application waits.
    if (lists.isFull(list._id)) return refuse(`清单成员已达上限：${MOST_MEMBERS}人`);
    if (!lists.hasRoomFor(account.id)) return refuse(`最多可创建或加入${MOST_LISTS}个清单`);
    // Asking again changes nothing.
    if (lists.statusOf(list._id, account.id) === MEMBER_STATUS.APPLICANT) return success();

    // No check above asks for REJECTED or LEFT, so neither status by itself bars a new
    // application.
    lists.setStatus(list._id, account.id, MEMBER_STATUS.APPLICANT);
    // The notice goes to the creator and not to the inviter, because only the creator can decide.
    lists.notify(list.createdBy as string, NOTICE.APPLIED, list, account.id);
    return success();
  },
});
