// Deletes a list with its contents, or a sub-list without them.
import * as v from 'valibot';
import { endpoint } from '../endpoint.ts';
import { refuse, success } from '../reply.ts';
import { isSubList } from '../storage/placeOf.ts';

export const deleteList = endpoint({
  path: 'v3/activity/openList/delete',
  access: 'account',
  limit: { calls: 60, per: 60_000 },
  body: v.object({ listId: v.string() }),
  handle({ body: { listId }, account, backend: { lists } }) {
    const list = lists.find(listId);
    // Membership is asked of the main list, also for a sub-list. Any other list stands for itself
    // here.
    const mainList = list && isSubList(list) ? lists.find(list.mainListId as string) : list;
    // An outsider gets the same answer as for an unknown id.
    if (!list || !mainList || !lists.isMember(mainList._id, account.id)) return refuse('清单不存在');
    // Either creator will do: if A made the main list and B a sub-list, both may delete the
    // sub-list, but B not the main list.
    const isCreator = [list.createdBy, mainList.createdBy].includes(account.id);
    if (!isCreator) return refuse('只有创建者可以删除清单');
    if (isSubList(list)) lists.closeSubList(list);
    else lists.close(list);
    return success();
  },
});
