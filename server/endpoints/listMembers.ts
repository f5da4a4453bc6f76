// Who is let into a list, and who leaves it.
import * as v from 'valibot';
import type { Backend } from '../Backend.ts';
import { endpoint } from '../endpoint.ts';
import { MEMBER_STATUS, MOST_LISTS, MOST_MEMBERS, NOTICE } from '../lists/SharedLists.ts';
import { refuse, type Reply, success } from '../reply.ts';
import type { WireRecord } from '../storage/RecordStore.ts';

interface Person {
  listId: string;
  userId: string;
}

/** Something that only the list's creator may do with somebody of the given status. */
const decide = (
  path: string,
  body: v.GenericSchema<unknown, Person>,
  status: number,
  act: (backend: Backend, list: WireRecord, userId: string) => Reply,
) =>
  endpoint({
    path: `v3/activity/openList/${path}`,
    access: 'account',
    limit: { calls: 120, per: 60_000 },
    body,
    handle({ body: { listId, userId }, account, backend }) {
      // Somebody outside the list is told that it doesn't exist; a member who didn't create it
      // learns that only the creator may do this.
      const list = backend.lists.isMember(listId, account.id) ? backend.lists.find(listId) : null;
      if (!list) return refuse('清单不存在');
      if (list.createdBy !== account.id) return refuse('只有清单创建者可以管理成员');
      // The status must still be the one that the action starts from. If accept arrives twice, the
      // first call turns APPLICANT into JOINED and the second is refused here, so the person isn't
      // notified again. It also keeps creators from removing themselves, as their status is
      // CREATOR and not JOINED.
      if (backend.lists.statusOf(listId, userId) !== status) return refuse('成员状态已变化，请刷新后重试');
      return act(backend, list, userId);
    },
  });

const person = v.object({ listId: v.string(), userId: v.string() });
/**
 * This request names the person removeUserId; renaming it here lets decide treat all three alike.
 */
const removedPerson = v.pipe(
  v.object({ listId: v.string(), removeUserId: v.string() }),
  v.transform(({ listId, removeUserId }) => ({ listId, userId: removeUserId })),
);

export const acceptMember = decide('accept', person, MEMBER_STATUS.APPLICANT, ({ lists }, list, userId) => {
  if (lists.isFull(list._id)) return refuse(`清单成员已达上限：${MOST_MEMBERS}人`);
  // The room that counts is the applicant's, not the caller's. Either refusal leaves the status at
  // APPLICANT, so the creator can accept later, once there is room.
  if (!lists.hasRoomFor(userId)) return refuse(`对方的清单已达上限：${MOST_LISTS}个`);
  lists.setStatus(list._id, userId, MEMBER_STATUS.JOINED);
  lists.notify(userId, NOTICE.JOINED, list);
  return success();
});

export const rejectMember = decide('reject', person, MEMBER_STATUS.APPLICANT, ({ lists }, list, userId) => {
  lists.setStatus(list._id, userId, MEMBER_STATUS.REJECTED);
  lists.notify(userId, NOTICE.REJECTED, list);
  return success();
});

export const removeMember = decide(
  'removeUser',
  removedPerson,
  MEMBER_STATUS.JOINED,
  ({ lists }, list, userId) => {
    // Removed and departed members end with the same status; only the notice tells the removed one
    // what happened.
    lists.setStatus(list._id, userId, MEMBER_STATUS.LEFT);
    lists.notify(userId, NOTICE.REMOVED, list);
    return success();
  },
);

export const quitList = endpoint({
  path: 'v3/activity/openList/quit',
  access: 'account',
  limit: { calls: 60, per: 60_000 },
  body: v.object({ listId: v.string() }),
  handle({ body: { listId }, account, backend: { lists } }) {
    const status = lists.statusOf(listId, account.id);
    if (status === MEMBER_STATUS.CREATOR) return refuse('创建者不能退出清单，只能删除清单');
    // Applicants end up here too, so quitting doesn't withdraw an application.
    if (status !== MEMBER_STATUS.JOINED) return refuse('您已不在该清单中');
    lists.setStatus(listId, account.id, MEMBER_STATUS.LEFT);
    return success();
  },
});
