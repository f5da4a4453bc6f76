// Sends a list's members again to an account whose device shows the list without them.
import * as v from 'valibot';
import { endpoint } from '../endpoint.ts';
import { success } from '../reply.ts';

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
