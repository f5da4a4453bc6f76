// Lists are made and deleted by calls; what is in them goes through the sync.
import * as v from 'valibot';
import { TASK_LIST_TITLE_MAX_LENGTH } from '#core/schema/TaskCategory.ts';
import { isObjectId } from '#platform/objectdb/objectId.ts';
import { endpoint } from '../endpoint.ts';
import { MOST_LISTS } from '../lists/SharedLists.ts';
import { refuse, success } from '../reply.ts';

/** It reaches the user's devices with the next sync. Who did not get the answer tries again, with the same id. */
export const createList = endpoint({
  path: 'v3/activity/openList/create',
  access: 'account',
  limit: { calls: 60, per: 60_000 },
  isKept: true,
  body: v.object({
    title: v.pipe(v.string(), v.minLength(1), v.maxLength(TASK_LIST_TITLE_MAX_LENGTH)),
    listId: v.optional(v.custom<string>(isObjectId)),
  }),
  handle({ body: { title, listId }, account, backend: { lists, records } }) {
    const made = listId ? lists.find(listId) : null;
    if (made?.createdBy === account.id) {
      if (made.title !== title) records.change('TaskCategory', made, { title });
      return success();
    }
    if (!lists.hasRoomFor(account.id)) return refuse(`最多可创建或加入${MOST_LISTS}个清单`);
    lists.create(account.id, title, listId && !records.isInUse(listId) ? listId : undefined);
    return success();
  },
});

/** Sends the members again to an account whose device shows the list without them. */
export const checkList = endpoint({
  path: 'v3/activity/openList/check',
  access: 'account',
  limit: { calls: 60, per: 60_000 },
  body: v.object({ listId: v.string() }),
  handle({ body: { listId }, account, backend: { lists, records } }) {
    if (lists.isMember(listId, account.id)) {
      for (const { _id } of records.inList(listId, 'ListMember')) records.changes.renew('ListMember', _id);
    }
    return success();
  },
});

export const deleteList = endpoint({
  path: 'v3/activity/openList/delete',
  access: 'account',
  limit: { calls: 60, per: 60_000 },
  body: v.object({ listId: v.string() }),
  *handleInSteps({ body: { listId }, account, backend: { lists } }) {
    const outcome = yield* lists.delete(listId, account.id);
    if (outcome === 'unknown') return refuse('清单不存在');
    return outcome === 'notCreator' ? refuse('只有创建者可以删除清单') : success();
  },
});
