// Makes a list. It reaches the user's devices with the next sync.
import * as v from 'valibot';
import { TASK_LIST_TITLE_MAX_LENGTH } from '#core/schema/TaskCategory.ts';
import { endpoint } from '../endpoint.ts';
import { MOST_LISTS } from '../lists/SharedLists.ts';
import { refuse, success } from '../reply.ts';

export const createList = endpoint({
  path: 'v3/activity/openList/create',
  access: 'account',
  limit: { calls: 60, per: 60_000 },
  body: v.object({ title: v.pipe(v.string(), v.minLength(1), v.maxLength(TASK_LIST_TITLE_MAX_LENGTH)) }),
  handle({ body: { title }, account, backend: { lists } }) {
    // Joined lists count toward MOST_LISTS as well as created ones, which is why joinList and
    // acceptMember ask the same question.
    if (!lists.hasRoomFor(account.id)) return refuse(`最多可创建或加入${MOST_LISTS}个清单`);
    // The reply carries no id, so the app can't address the new list until it has synced.
    lists.create(account.id, title);
    return success();
  },
});
